import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { AppBaseComponent } from '../../appbase';
import { PageCodes } from '../../appservices/logging/pagecodes';
import { MultilingualModule } from '../../appservices/multilingual';
import { kept } from '../../appsessionobjects/kept';
import { Icon } from '../../icon';
import { rowsOf } from '../../model/rowsof';
import { DialogHead } from '../../shared/dialoghead';
import { Stars } from '../../shared/stars';
import { moduleAt } from '../modules';
import { optionFor, RatingService } from '../stars/rating';
import {
  type DueRating,
  dueRating,
  isMandatory,
  isOwn,
  type PendingFeedbackItem,
  type PendingRatingItem,
  splitFeedback,
} from './due';
import { FeedbackFormComponent } from './feedbackform';

/** Modules by the types that the server names here. */
const MODULES: Readonly<Record<string, string | undefined>> = {
  VORODE: 'vorode',
  ASSESS: 'assess',
  TRAINING: 'classroomtraining',
  LEARNINGPATH: 'learningpath',
  SURVEY: 'survey',
};

/** The feedback and the stars that the learner still owes, to be given in place. */
@Component({
  selector: 'app-feedbacklist',
  imports: [DialogHead, FeedbackFormComponent, Icon, MultilingualModule, Stars],
  templateUrl: './feedbacklist.html',
  styles: `
    .dialog {
      inline-size: min(640px, 100%);
    }
    summary {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      min-block-size: 56px;
      cursor: pointer;
    }
    details {
      border-block-end: 1px solid var(--line);
    }
    details > :not(summary) {
      /* Room for the ring around what has the focus. */
      padding: var(--space-2) var(--space-1) var(--space-4);
    }
    summary span {
      display: flex;
    }
    summary bdi {
      flex: 1;
    }
    .skeleton {
      block-size: 96px;
    }
  `,
})
export class FeedbackListComponent extends AppBaseComponent {
  /** Nothing is due, or the learner has put it off. */
  readonly closed = output<'empty' | 'later'>();

  private readonly _ratingService = inject(RatingService);
  private readonly dialog = viewChild<ElementRef<HTMLDialogElement>>('dialog');

  protected readonly tabs = ['own', 'team'] as const;
  protected readonly tab = signal<'own' | 'team'>('own');
  protected readonly user_data = signal<readonly PendingFeedbackItem[]>([]);
  protected readonly team_pending_data = signal<readonly PendingFeedbackItem[]>([]);
  protected readonly ratingData = signal<readonly DueRating[]>([]);
  /** Something to say of what the learner has taken, and not only of colleagues. */
  protected readonly hasOwn = computed(() => !!this.user_data().length || !!this.ratingData().length);
  protected readonly isRating = signal(false);
  private readonly done = signal<ReadonlySet<object>>(new Set());
  /** What the organisation still insists on. */
  protected readonly pendingFeedbackCount = computed(
    () =>
      this.all().filter((item) => isMandatory(item) && !this.done().has(item)).length +
      this.ratingData().filter((item) => isMandatory(item) && !item.rating).length,
  );
  protected readonly all = computed(() => [...this.user_data(), ...this.team_pending_data()]);
  protected readonly isOwn = isOwn;

  constructor() {
    super();
    afterNextRender(() => void this.checkForPendFBs());
  }

  /** The organisation's style sheet knows an item by its module's name. */
  protected moduleOf({ ModuleType }: PendingFeedbackItem) {
    const name = MODULES[ModuleType.toUpperCase()] ?? '';
    return { name, icon: moduleAt(name)?.icon ?? 'talk' };
  }

  private async checkForPendFBs(): Promise<void> {
    const { _appSessionObject, _commonService, _loggingService } = this._base;
    await _commonService.isAppInitialized();
    _loggingService.savePageSession(PageCodes.PG_B2B_USER_FEEDBACKLIST);
    const mode = await _appSessionObject.settingValue('rbtManagerFeedBack');
    this.ratingData.set(rowsOf<PendingRatingItem>(_commonService.getRatingData()).map(dueRating));
    const feedback = rowsOf<PendingFeedbackItem>(_commonService.getFeedbackData());
    this._base.log('FEEDBACKLIST', 'FEEDBACK', 'FEEDBACKLISTGETPENDING', 'FEEDBACKLISTGET');
    const { own, team } = splitFeedback(feedback, mode.toUpperCase() === 'YES');
    this.user_data.set(own);
    this.team_pending_data.set(team);
    this._base.log('FEEDBACKLIST', 'FEEDBACK', 'FEEDBACKLISTGET', 'FEEDBACKLISTGET');
    if (!this.hasOwn() && !team.length) return this.closed.emit('empty');
    this.tab.set(this.hasOwn() ? 'own' : 'team');
    this.dialog()?.nativeElement.showModal();
  }

  protected async postRating(item: DueRating, rating: number): Promise<void> {
    if (this.isRating() || item.rating) return;
    this.isRating.set(true);
    const optionId = optionFor(rating, item.options);
    const rows = await this._ratingService.giveStars(item.ModuleType, item.ModuleID, optionId);
    this.isRating.set(false);
    if (!rows) return;
    const given = {
      ...item,
      rating,
      allRating: rows,
      totalCount: item.totalCount + 1,
      avgRating: rows[0].AVGRating,
    };
    this.ratingData.update((items) => items.map((one) => (one === item ? given : one)));
    this._base._commonService.setRatingData(this.ratingData().filter(({ rating }) => !rating));
  }

  /** The form thanks the learner in its place, so the item stays until the list is closed. */
  protected onFormSubmit(item: PendingFeedbackItem): void {
    this.done.update((done) => new Set([...done, item]));
    this._base._commonService.setFeedbackData(this.all().filter((one) => !this.done().has(one)));
  }

  /** Until the learner signs in again. */
  protected hideFeedbackList(): void {
    this._base._commonService.isFeedbackShown = true;
    kept.set('isFeedbackShown', 'true');
    const closed = 'FEEDBACKLISTCLOSED';
    this._base.log('FEEDBACKLIST', 'FEEDBACK', closed, closed, '', closed);
    this.closed.emit('later');
  }
}
