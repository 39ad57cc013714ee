import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../../device';
import { AppBase } from '../../appbase';
import { HandOver } from '../../common/handover';
import { CourseGuests } from './guests';
import { CourseServer } from '../testing';
import { PendingFeedback } from './pendingfeedback';

@Component({ template: '{{ due }} due' })
class FeedbackList {
  protected readonly due = (inject(AppBase)._commonService.getRatingData() as unknown[]).length;
}

it.each([
  ['once the server names some', [{ ModuleID: 301 }], false, '1 due'],
  ['not when there is none', [], false, ''],
  ['not when the learner has put the reminder away', [{ ModuleID: 301 }], true, ''],
])('reminds of stars that are due: %s', async (_, ratings, isPutAway, text) => {
  localStorage.clear();
  if (isPutAway) localStorage.setItem('isFeedbackShown', 'true');
  const server = new CourseServer();
  // The other question fails, which must not matter.
  server.answers.set('GET v1/FeedBack/RemainingRating', ratings);
  const failures: unknown[] = [];
  const base = {
    _appSessionObject: { text: () => '41' },
    _commonService: new HandOver(),
    _globalErrorHandler: { logError: (...failure: unknown[]) => failures.push(failure[3]) },
  };
  TestBed.configureTestingModule({
    providers: [
      provideDevice(),
      provideTranslateService(),
      server.provider,
      { provide: AppBase, useValue: base },
      { provide: CourseGuests, useValue: { feedbackList: async () => FeedbackList } },
    ],
  });
  const fixture = TestBed.createComponent(PendingFeedback);
  await vi.waitFor(() => expect(failures).toEqual(['pendingFeedback']));
  await fixture.whenStable();
  expect((fixture.nativeElement as HTMLElement).textContent).toBe(text);
});
