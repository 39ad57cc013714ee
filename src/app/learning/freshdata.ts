import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent, merge, pairwise, switchMap, timestamp } from 'rxjs';
import { CommonService } from '../common/common';
import { NEWS } from '../common/networkwatch';
import { PhoneList } from './offline/phonelist';

const AWAY_MS = 10 * 60_000;

/**
 * Has the screen or list that calls it in its constructor ask again whenever what it shows may be out of date: a course has
 * ended elsewhere, something that had to wait has reached the server, the network is back, or the learner is back after a
 * while, who may have gone on at another device. What waits on a phone goes first: the server can only count what it has.
 */
export function refreshOnNews(refresh: () => unknown): void {
  const phoneList = inject(PhoneList);
  const news = inject(CommonService).eventAnnouced$.pipe(filter((text) => text === NEWS));
  const returns = fromEvent(document, 'visibilitychange').pipe(
    timestamp(),
    pairwise(),
    filter(([left, back]) => !document.hidden && back.timestamp - left.timestamp > AWAY_MS),
  );
  merge(news, returns)
    .pipe(
      switchMap(() => phoneList.synchronise().catch(console.error)),
      takeUntilDestroyed(),
    )
    .subscribe(() => void refresh());
}
