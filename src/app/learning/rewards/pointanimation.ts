/*
 * Shows one row of points per call in a popover, with confetti, and tells the server that the row
 * was seen. Afterwards `points` says whether another call may find more; Rewards reads it once
 * onClosePoints has fired, so it must be set before that. The last row stays in pointsData between
 * calls, which is how a row that the server offers twice is recognised.
 */
import { Component, DestroyRef, type ElementRef, inject, output, signal, viewChild } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppBaseComponent } from '../../appbase';
import { PageCodes } from '../../appservices/logging/pagecodes';
import { MultilingualModule } from '../../appservices/multilingual';
import { Helpers } from '../../helpers';
import { rowsOf } from '../../model/rowsof';
import { type PointAnimationRow, PointsService, testClosed } from './awards';
import { celebrate } from './celebrate';

/**
 * Counted from the opening of the popover. A piece of confetti flies for 3 to 7 seconds at 60
 * frames a second, so some are still in the air when the canvas goes.
 */
const SHOWN_MS = 4100;

/** Shows the next points that the learner has earned, for a moment. */
@Component({
  selector: 'app-pointanimation',
  imports: [MultilingualModule],
  styleUrl: './award.css',
  template: `
    <div #overlay class="award" popover="manual" role="status">
      @if (isPoints()) {
        <div class="award__sheet">
          <h2>{{ 'CONGRATULATIONS' | translate }}</h2>
          <p class="soft">{{ 'YOUHAVEEARNED' | translate }}</p>
          <p class="award__figure">{{ 'POINTSEARNED' | translate: { points: pointsData()?.Point } }}</p>
        </div>
        <canvas id="drawing_canvas" aria-hidden="true"></canvas>
      }
    </div>
  `,
})
export class PointAnimationComponent extends AppBaseComponent {
  /** Comes once for each show, also for one that had nothing to show. */
  readonly onClosePoints = output<'close'>();

  /** 1 when the last show found some: then there may be more. */
  points?: 0 | 1;
  protected readonly pointsData = signal<PointAnimationRow | undefined>(undefined);
  protected readonly isPoints = signal(false);
  private readonly _points = inject(PointsService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly overlay = viewChild.required<ElementRef<HTMLElement>>('overlay');

  constructor() {
    super();
    this._base._loggingService.savePageSession(PageCodes.PG_B2B_USER_BADGES_INDEX);
  }

  async showPointsAnimation(): Promise<void> {
    const row = await this.next();
    if (row) await testClosed();
    if (this.destroyRef.destroyed) return;
    // What the server offers again was not taken back: once is enough.
    this.points = row && row.Ref_UPM_ID !== this.pointsData()?.Ref_UPM_ID ? 1 : 0;
    // Must follow the comparison above, which needs the previous row. Rows 1, 2 and then none give
    // `points` 1, 1 and 0.
    this.pointsData.set(row);
    if (row && this.points) {
      const overlay = this.overlay().nativeElement;
      this.isPoints.set(true);
      overlay.showPopover?.();
      // The delay lets the canvas be rendered, since celebrate looks for it in the page. The
      // report then has almost four seconds to reach the server before the next request for rows.
      // If it fails, the same row comes again and the comparison above ends the round.
      setTimeout(() => {
        celebrate();
        this._points.getPoints(this._base.domainId, row.Ref_UPM_ID).subscribe({ error: () => undefined });
      }, 150);
      await new Promise((resume) => setTimeout(resume, SHOWN_MS));
      if (this.destroyRef.destroyed) return;
      overlay.hidePopover?.();
    }
    // Also takes the canvas out of the page. The badge popup has one with the same id, and the
    // confetti draws on the first that it finds.
    this.isPoints.set(false);
    this.onClosePoints.emit('close');
  }

  private async next(): Promise<PointAnimationRow | undefined> {
    try {
      // The await has to stay inside the try, or a failed request would pass the catch by. A
      // failure then counts as no row.
      return rowsOf<PointAnimationRow>(await firstValueFrom(this._points.getPoints(this._base.domainId)))[0];
    } catch (error) {
      Helpers.setLoading(false);
      const place = ['pointanimationmodule', 'pointanimation', 'showPointsAnimation'] as const;
      this._base._globalErrorHandler.logError(error, ...place, location.href);
      return undefined;
    }
  }
}
