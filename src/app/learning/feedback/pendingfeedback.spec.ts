import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../../device';
import { AppBase } from '../../appbase';
import { HandOver } from '../../common/handover';
import { CourseServer } from '../testing';
import { PendingFeedback } from './pendingfeedback';

it.each([
  ['once the server names some', [{ ModuleID: 301 }], false, 1],
  ['not when there is none', [], false, 0],
  ['not when the learner has put the reminder away', [{ ModuleID: 301 }], true, 0],
])('reminds of stars that are due: %s', async (_, ratings, isPutAway, lists) => {
  if (isPutAway) localStorage.setItem('isFeedbackShown', 'true');
  const server = new CourseServer();
  // The other question fails, which must not matter.
  server.answers.set('GET v1/FeedBack/RemainingRating', ratings);
  const failures: unknown[] = [];
  const base = {
    _appSessionObject: { text: () => '41' },
    _commonService: Object.assign(new HandOver(), { isAppInitialized: () => new Promise(() => undefined) }),
    _globalErrorHandler: { logError: (...failure: unknown[]) => failures.push(failure[3]) },
  };
  TestBed.configureTestingModule({
    providers: [
      provideDevice(),
      provideTranslateService(),
      server.provider,
      { provide: AppBase, useValue: base },
    ],
  });
  const fixture = TestBed.createComponent(PendingFeedback);
  await vi.waitFor(() => expect(failures).toEqual(['pendingFeedback']));
  await vi.dynamicImportSettled();
  await fixture.whenStable();
  expect((fixture.nativeElement as HTMLElement).querySelectorAll('app-feedbacklist')).toHaveLength(lists);
});
