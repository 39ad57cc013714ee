import { Component, computed, type ElementRef, inject, input, viewChild } from '@angular/core';
import { fileKindOf } from '../../../wire/filekind';
import { AppBase } from '../../appbase';
import { documentUrl } from '../../common/addresses';
import { mediaKindOf } from '../../shared/viewer/mediakind';
import { SafePipe } from '../../shared/pipes';

/** A picture, film or sound that belongs to a question or an option. */
@Component({
  selector: 'app-quizmedia',
  imports: [SafePipe],
  template: `
    @switch (kind()) {
      @case ('film') {
        <video controls controlslist="nodownload" playsinline preload="metadata" [src]="address()"></video>
      }
      @case ('sound') {
        <audio controls controlslist="nodownload" preload="metadata" [src]="address()"></audio>
      }
      @case ('frame') {
        <iframe
          #frame
          allow="autoplay; fullscreen; encrypted-media"
          [title]="name()"
          [src]="address() | safe"
        ></iframe>
      }
      @default {
        <img [alt]="name()" [src]="address()" />
      }
    }
  `,
  host: { class: 'quiz__media', '(window:message)': 'play($event)' },
})
export class QuizMedia {
  readonly src = input.required<string>();
  readonly name = input('');
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');
  private readonly protocol = inject(AppBase).domainProtoCol;
  protected readonly address = computed(() => documentUrl(this.src(), this.protocol));
  protected readonly kind = computed(() => {
    const kind = mediaKindOf(this.address());
    // Some servers name the file behind the "?" only.
    return kind === 'document' ? fileKindOf(this.address()) : kind;
  });

  /** The player of a hosted film says when it can start. Where the browser does not let it, the learner does. */
  protected play({ data, source }: MessageEvent): void {
    const player = this.frame()?.nativeElement.contentWindow;
    const text = typeof data === 'string' ? data : JSON.stringify(data);
    if (player && source === player && text.includes('"event":"ready"'))
      player.postMessage({ method: 'play' }, '*');
  }
}
