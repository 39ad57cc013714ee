import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '../icon';

/**
 * Stars that a learner gives once.
 *
 *     <app-stars [given]="course().rating" [isBusy]="isSending()" (chosen)="send($event)" />
 */
@Component({
  selector: 'app-stars',
  imports: [Icon, TranslatePipe],
  template: `
    <span
      class="stars"
      role="group"
      [attr.aria-label]="'YOURREVIEW' | translate"
      [attr.aria-describedby]="reason() || null"
    >
      @for (star of stars(); track star) {
        <button
          class="star"
          type="button"
          [attr.aria-pressed]="star <= given()"
          [disabled]="!!reason()"
          [attr.aria-disabled]="!!given() || isBusy()"
          [attr.aria-label]="'STARSOFFIVE' | translate: { stars: star }"
          (click)="choose(star)"
        >
          <app-icon name="star" />
        </button>
      }
    </span>
  `,
  styles: `
    .star:disabled {
      opacity: 0.5;
      cursor: default;
    }
  `,
  host: { style: 'display: contents' },
})
export class Stars {
  /** How many the learner has given; 0 for none yet. */
  readonly given = input.required({ transform: (stars: unknown) => Number(stars) || 0 });
  readonly isBusy = input(false);
  readonly most = input(5);
  /** The id of the text that says why none can be given yet. */
  readonly reason = input('');
  /** How many the learner gives, from 1 on. */
  readonly chosen = output<number>();

  protected readonly stars = computed(() => Array.from({ length: this.most() }, (_, at) => at + 1));

  protected choose(star: number): void {
    if (!this.given() && !this.isBusy()) this.chosen.emit(star);
  }
}
