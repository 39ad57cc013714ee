/*
 * Asks for the learner's badge, waits until no test is open, and shows it in a modal dialog with
 * confetti. The close button, the Escape key and a timer all end in submitOnClose, which hides the
 * dialog, reports the badge as seen and emits onCloseBadge. Where there is no badge to show, the
 * same output fires without a dialog, because Rewards waits for it before it cleans up.
 */
import {
  ChangeDetectorRef,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppBaseComponent } from '../../appbase';
import { PageCodes } from '../../appservices/logging/pagecodes';
import { MultilingualModule } from '../../appservices/multilingual';
import { Helpers } from '../../helpers';
import { Icon } from '../../icon';
import { rowsOf } from '../../model/rowsof';
import { BadgeService, testClosed, type UserAssignedBadgeRow } from './awards';
import { celebrate } from './celebrate';

/**
 * After 20 seconds the dialog closes by itself, and the badge then counts as seen just as if the
 * learner had closed it.
 */
const SHOWN_MS = 20_000;

/** Shows a badge that the learner has just been given, until it is closed. */
@Component({
  selector: 'app-badgePopupAnimation',
  imports: [Icon, MultilingualModule],
  styleUrl: './award.css',
  template: `
    <dialog #overlay class="award" aria-labelledby="badge-name" (cancel)="submitOnClose()">
      @if (isBadge()) {
        <div class="award__sheet">
          <button
            class="btn btn--icon close"
            type="button"
            [attr.aria-label]="'CLOSE' | translate"
            (click)="submitOnClose()"
          >
            <app-icon name="close" />
          </button>
          <h2>{{ 'CONGRATULATIONS' | translate }}</h2>
          <img class="award__picture" alt="" [src]="badgeData()?.ImageUrl" />
          <strong id="badge-name"
            ><bdi>{{ badgeData()?.BadgeName }}</bdi></strong
          >
        </div>
        <canvas id="drawing_canvas" aria-hidden="true"></canvas>
      }
    </dialog>
  `,
  styles: `
    .award__sheet {
      position: relative;
    }
    .close {
      position: absolute;
      inset-block-start: var(--space-2);
      inset-inline-end: var(--space-2);
    }
  `,
})
export class BadgePopupAnimationComponent extends AppBaseComponent {
  /** The learner has seen the badge, or there was none. */
  readonly onCloseBadge = output<'close'>();

  protected readonly badgeData = signal<UserAssignedBadgeRow | undefined>(undefined);
  protected readonly isBadge = signal(false);
  private readonly _badges = inject(BadgeService);
  private readonly overlay = viewChild.required<ElementRef<HTMLDialogElement>>('overlay');
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly destroyRef = inject(DestroyRef);
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    super();
    this._base._loggingService.savePageSession(PageCodes.PG_B2B_USER_BADGES_INDEX);
    // A timer that outlived the component would report the badge and emit on a destroyed output,
    // which throws.
    this.destroyRef.onDestroy(() => clearTimeout(this.timer));
  }

  /** While a badge shows, another call does nothing. */
  async showBadgeAnimation(): Promise<void> {
    if (this.isBadge()) return;
    const reply = firstValueFrom(this._badges.getBadges(this._base.domainId));
    // A failed request is logged and becomes undefined here instead of rejecting. Rewards does not
    // look at this method's promise, only at the output.
    const [badge] = rowsOf<UserAssignedBadgeRow>(
      await reply.catch((error: unknown) => this.logError(error, 'showBadgeAnimation')),
    );
    if (badge) await testClosed();
    // Leaving the page during either wait ends here, before anything touches the destroyed view or
    // output.
    if (this.destroyRef.destroyed) return;
    if (!badge) return this.onCloseBadge.emit('close');
    this.badgeData.set(badge);
    this.isBadge.set(true);
    this.changeDetector.detectChanges(); // the button must be there to get the focus
    this.overlay().nativeElement.showModal?.();
    setTimeout(celebrate, 50);
    this.timer = setTimeout(() => this.submitOnClose(), SHOWN_MS);
  }

  /**
   * The timer goes first, so that a badge closed by hand is not closed and reported again when the
   * 20 seconds are over.
   */
  protected submitOnClose(): void {
    clearTimeout(this.timer);
    this.overlay().nativeElement.close?.();
    this.isBadge.set(false);
    this.postBadgeViewData();
    this.onCloseBadge.emit('close');
  }

  /**
   * Nobody waits for the reply: the popup is gone either way, and a failure is only logged.
   */
  postBadgeViewData(): void {
    this._badges
      .postBadges(this._base.domainId)
      .subscribe({ error: (error: unknown) => this.logError(error, 'postBadges') });
  }

  private logError(error: unknown, operation: string): void {
    Helpers.setLoading(false);
    this._base._globalErrorHandler.logError(error, 'badgesmodule', 'index', operation, location.href);
  }
}
