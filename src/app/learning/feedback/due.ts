import type { RatingOption } from '../courses/course';
import { type RatingSummaryRow, ratingRows, ratingSummary, starOptions } from '../stars/rating';

interface DueItem {
  readonly ModuleID: string | number;
  readonly ModuleName?: string;
  readonly ModuleType: string;
  /** "1" for what the organisation insists on. */
  readonly isMandatory?: string;
}

export interface PendingFeedbackItem extends DueItem {
  /** "USER" for the learner's own; else what a manager owes about somebody. */
  readonly FeedbackType: string;
  readonly FF_ID: string | number;
  readonly MFF_ID?: string | number;
  readonly ReporteeCode?: string;
  readonly ReporteeName?: string;
}

export interface PendingRatingItem extends DueItem {
  readonly AveRating?: unknown;
  readonly avgRating?: number | string;
  readonly RatingOption?: readonly RatingOption[];
}

/** An item with what colleagues gave it, and with the learner's own stars once they are given. */
export interface DueRating extends PendingRatingItem {
  readonly allRating: readonly RatingSummaryRow[];
  readonly totalCount: number;
  readonly rating: number;
  readonly options: readonly RatingOption[];
}

export const isMandatory = ({ isMandatory }: DueItem): boolean => String(isMandatory) === '1';

export function dueRating(item: PendingRatingItem): DueRating {
  const allRating = ratingRows(item.AveRating, item.avgRating);
  const options = starOptions(item.RatingOption);
  return { ...item, allRating, totalCount: ratingSummary(allRating).total, rating: 0, options };
}

export const isOwn = ({ FeedbackType }: PendingFeedbackItem): boolean => FeedbackType === 'USER';

/** A manager's part counts only where the organisation wants it. */
export function splitFeedback(items: readonly PendingFeedbackItem[], hasManagerMode: boolean) {
  return { own: items.filter(isOwn), team: hasManagerMode ? items.filter((item) => !isOwn(item)) : [] };
}
