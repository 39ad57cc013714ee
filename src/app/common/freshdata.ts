import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter } from 'rxjs';
import { CommonService } from './common';

/** What a phone has synchronised, or handed in late, leaves the screens that are open out of date. */
const NEWS = 'sync VorodeLocal Data';

/** Has the screen that asks for it brought up to date whenever there is something new, as long as it is open. */
export function refreshOnNews(refresh: () => unknown): void {
  const news = inject(CommonService).eventAnnouced$.pipe(filter((text) => text === NEWS));
  news.pipe(takeUntilDestroyed()).subscribe(() => void refresh());
}
