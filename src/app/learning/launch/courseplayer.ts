import {
  afterRenderEffect,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { MultilingualModule } from '../../appservices/multilingual';
import { SafePipe } from '../../shared/pipes';
import type { InPagePlay } from './inpageplay';

/** Covers the page while a course is played inside it. */
@Component({
  selector: 'app-courseplayer',
  imports: [MultilingualModule, SafePipe],
  template: `
    <dialog
      #holder
      class="course-window"
      id="webURLHolder"
      [attr.aria-label]="play().course()?.name ?? ''"
      (cancel)="$event.preventDefault(); play().courseURL.set('')"
    >
      <header class="course-window__bar">
        <strong class="course-window__title" dir="auto">{{ play().course()?.name }}</strong>
        <button
          class="btn btn--quiet"
          id="modalcourseexitBtn"
          type="button"
          (click)="done.emit(); play().courseURL.set('')"
        >
          {{ 'CLOSE' | translate }}
        </button>
      </header>
      @if (play().courseURL(); as address) {
        <iframe
          #frame
          allow="autoplay; fullscreen"
          [title]="play().course()?.name ?? ''"
          [src]="address | safe"
          (load)="frame.focus()"
        ></iframe>
      }
    </dialog>
  `,
})
export class CoursePlayer {
  readonly play = input.required<InPagePlay>();
  readonly done = output();
  private readonly holder = viewChild.required<ElementRef<HTMLDialogElement>>('holder');

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.holder().nativeElement.remove();
      this.play().courseURL.set('');
      this.play().unloadCoursefromModalWindow();
    });
    afterRenderEffect(() => {
      const holder = this.holder().nativeElement;
      if (this.play().courseURL()) {
        if (!holder.open) holder.showModal();
        return;
      }
      if (holder.open) holder.close();
      this.play().unloadCoursefromModalWindow();
    });
  }
}
