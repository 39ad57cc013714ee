import { Component, computed, input } from '@angular/core';
import { mediaKindOf } from '../../shared/viewer/mediakind';
import { SafePipe } from '../../shared/pipes';

/** A picture, film or sound that belongs to a question or an option. */
@Component({
  selector: 'app-quizmedia',
  imports: [SafePipe],
  template: `
    @switch (kind()) {
      @case ('film') {
        <video controls controlslist="nodownload" playsinline preload="metadata" [src]="src()"></video>
      }
      @case ('sound') {
        <audio controls controlslist="nodownload" preload="metadata" [src]="src()"></audio>
      }
      @case ('frame') {
        <iframe allow="autoplay; fullscreen; encrypted-media" [title]="name()" [src]="src() | safe"></iframe>
      }
      @default {
        <img [alt]="name()" [src]="src()" />
      }
    }
  `,
  host: { class: 'quiz__media' },
})
export class QuizMedia {
  readonly src = input.required<string>();
  readonly name = input('');
  protected readonly kind = computed(() => mediaKindOf(this.src()));
}
