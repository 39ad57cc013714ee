import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, type Observable } from 'rxjs';
import * as ApiConstant from '../../api/apiconstant';
import { queryOf } from '../../api/queryof';
import { AppBase, AppBaseService } from '../../appbase';
import { rowsOf } from '../../model/rowsof';
import { type Id, lowerCase, type RatingOption } from '../courses/course';
import { sortedBy } from '../lists/choices';

/** How many learners gave so many stars. Every row repeats the average. */
export interface RatingSummaryRow {
  readonly Rating: number;
  readonly Counts: number;
  readonly AVGRating: number | string;
  /** Holds "SUCCESS" once stars were stored. */
  readonly Response?: string;
}

@Service()
export class RatingService extends AppBaseService {
  private readonly base = inject(AppBase);
  private readonly translate = inject(TranslateService);

  /**
   * Gives stars, and gets the new summary; 0 stars only ask for it. Undefined when the server has not taken them, which
   * the learner has read.
   */
  async giveStars(
    moduleType: string,
    moduleId: Id,
    optionId: number,
  ): Promise<readonly RatingSummaryRow[] | undefined> {
    const { _globalErrorHandler, _modalService, domainId } = this.base;
    try {
      const reply = await firstValueFrom(this.lpRating(domainId, moduleId, optionId, moduleType));
      const rows = rowsOf<RatingSummaryRow>(reply);
      if (!optionId) return rows;
      if (!lowerCase(rows[0]?.Response).includes('success')) throw new Error('The stars were refused');
      this.base.log('RATING', 'RATING', 'POSTRATING', 'POSTRATING', '', 'SUCCESSFULLYRATED');
      return rows;
    } catch (error) {
      if (optionId) _modalService.error(this.translate.instant('RATINGNOTSAVED'));
      _globalErrorHandler.logError(error, 'Rating', 'GetRarting', 'giveRating', location.href);
      return undefined;
    }
  }

  /** Gives stars to an item of that type. 0 stars only ask for the summary. */
  lpRating(
    domainId: string | number,
    moduleId: string | number,
    optionId: number,
    moduleType: string,
  ): Observable<readonly RatingSummaryRow[]> {
    return this._baseServiceHelper._apiService.post('v1/FeedBack/Rating', {
      DomainID: domainId,
      ModuleID: moduleId,
      OptionID: optionId,
      ModuleType: moduleType,
    });
  }

  getRating(
    domainId: string | number,
    moduleId: string | number,
    rating: number,
    moduleType: string,
  ): Observable<unknown> {
    const query = queryOf({
      DomainID: domainId,
      ModuleID: moduleId,
      Rating: rating,
      ModuleType: moduleType,
    });
    return this._baseServiceHelper._apiService.post(ApiConstant.rating.post + query, '');
  }
}

/**
 * The counts that an item carries with it, from most stars to fewest. Items name them "rating_5" and so on, or hold them
 * in that order; some wrap them in a list.
 */
export function ratingRows(counts: unknown, average: number | string = 0): RatingSummaryRow[] {
  const record = Object((Array.isArray(counts) ? counts[0] : counts) ?? {}) as Record<string, unknown>;
  const named = Object.keys(record).flatMap((key) => {
    const stars = Number(/^rating_(\d+)$/.exec(key)?.[1]);
    return stars ? [[stars, record[key]] as const] : [];
  });
  const values = Object.values(record);
  const all = named.length ? named : values.map((value, at) => [values.length - at, value] as const);
  return all
    .map(([Rating, count]) => ({ Rating, Counts: Number(count) || 0, AVGRating: average }))
    .sort((one, other) => other.Rating - one.Rating);
}

/** What the stars of an item mean to the server, from one star up. It lists them in any order. */
export const starOptions = (options: unknown): readonly RatingOption[] =>
  sortedBy(rowsOf<RatingOption>(options), ({ RatingOptionSequence, RatingOptionValue }) =>
    Number(RatingOptionSequence ?? RatingOptionValue),
  );

/** What the server takes for so many stars: the id of an option, or their number where the item comes without options. */
export const optionFor = (stars: number, options: unknown): number =>
  starOptions(options).at(stars - 1)?.RatingOptionID ?? stars;

/** What the rows add up to. Without any rating every share is 0. */
export function ratingSummary(rows: readonly RatingSummaryRow[]) {
  const given = rows.filter(({ Rating }) => Rating);
  const total = given.reduce((sum, { Counts }) => sum + Counts, 0);
  const share = (count: number) => (total ? Math.round((count * 100) / total) : 0);
  return {
    total,
    average: given[0]?.AVGRating ?? 0,
    rows: given.map((row) => ({ ...row, share: share(row.Counts) })),
  };
}
