import { Component, computed, type ElementRef, input, viewChild } from '@angular/core';
import { fileKindOf } from '../../../wire/filekind';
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
        <iframe
          #frame
          allow="autoplay; fullscreen; encrypted-media"
          [title]="name()"
          [src]="src() | safe"
        ></iframe>
      }
      @default {
        <img [alt]="name()" [src]="src()" />
      }
    }
  `,
  host: { class: 'quiz__media', '(window:message)': 'play($event)' },
})
export class QuizMedia {
  readonly src = input.required<string>();
  readonly name = input('');
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');
  protected readonly kind = computed(() => {
    const kind = mediaKindOf(this.src());
    // Some servers name the file behind the "?" only.
    return kind === 'document' ? fileKindOf(this.src()) : kind;
  });

  /** The player of a hosted film says when it can start. Where the browser does not let it, the learner does. */
  protected play({ data, source }: MessageEvent): void {
    const player = this.frame()?.nativeElement.contentWindow;
    const text = typeof data === 'string' ? data : JSON.stringify(data);
    if (player && source === player && text.includes('"event":"ready"'))
      player.postMessage({ method: 'play' }, '*');
  }
}
