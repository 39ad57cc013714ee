import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ModalService } from '../../../appservices/modal';
import type { PhoneDocument } from '../../../learning/offline/phonefiles';
import { ratingRows, RatingService, ratingSummary, starOptions } from '../../../learning/stars/rating';
import { Stars } from '../../../shared/stars';
import { ThemedIcon } from '../../../shared/themedicon';
import { getDocIcon } from '../../../shared/viewer/mediakind';

/** What colleagues think of a document, and the learner's own stars. */
@Component({
  selector: 'app-found-document',
  imports: [Stars, ThemedIcon, TranslatePipe],
  template: `
    @let all = summary();
    @let type = icon();
    <app-themed-icon class="soft" [name]="type.icon" [theme]="type.kind" />
    <span class="soft small">{{ ending() }}</span>
    <span class="soft small">{{ (all.total ? 'RATINGSUMMARY' : 'NOSTARSYET') | translate: all }}</span>
    @if (options().length) {
      <app-stars
        [given]="document().rating"
        [isBusy]="isSending()"
        [most]="options().length"
        (chosen)="passGiveRating(options()[$event - 1].RatingOptionID)"
      />
    }
  `,
  host: { class: 'tile__foot' },
  styles: `
    /* Above the link that covers the tile. */
    :host {
      position: relative;
    }
  `,
})
export class FoundDocument {
  readonly document = input.required<PhoneDocument>();
  /** The server has taken the learner's stars. */
  readonly rated = output();

  protected readonly icon = computed(() => getDocIcon(this.document().downloadurl));
  /** Tells learners what kind of file it is. */
  protected readonly ending = computed(
    () => /\.(\w{3,4})$/.exec(this.document().downloadurl)?.[1].toUpperCase() ?? '',
  );
  private readonly ratingService = inject(RatingService);
  private readonly messages = inject(ModalService);
  private readonly translate = inject(TranslateService);
  /** Until the document comes back with the stars. */
  protected readonly isSending = linkedSignal({ source: this.document, computation: () => false });
  protected readonly summary = computed(() => {
    const { AVGRating, AvgRating } = this.document();
    return ratingSummary(ratingRows(AvgRating, AVGRating));
  });
  protected readonly options = computed(() => starOptions(this.document().RatingOption));

  /** Only who has opened a document can judge it. */
  protected async passGiveRating(optionId: number): Promise<void> {
    const { id, IsDownloaded } = this.document();
    if (!Number(IsDownloaded)) return this.messages.error(this.translate.instant('ISDOWNLOADED'), true);
    if (this.isSending()) return;
    this.isSending.set(true);
    if (await this.ratingService.giveStars('DOCUMENT', id, optionId)) this.rated.emit();
    else this.isSending.set(false);
  }
}
