/*
 * Runs Rewards against a pretend server while a test is open on the page. Until that test closes,
 * nothing but the first request for points may go out; after it, the points come one by one and
 * then the badge. Fake timers carry the popups through their waits.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../../device';
import { LoggingService } from '../../appservices/logging/loggingservice';
import { CourseServer } from '../testing';
import { Rewards } from './rewards';

const POINTS = 'GET v1/User/PointAnimation';
const BADGE = 'GET v1/BadgeManagement/UserAssignedBadge';

// An empty entry asks for rows, a number reports that row as seen. When the server takes rows
// back, the third empty one finds nothing and ends the round; otherwise row 1 comes again and ends
// it sooner.
it.each([
  ['each award once', true, ['', '1', '', '2', '']],
  ['an award once, though the server does not take it back', false, ['', '1', '']],
])('shows %s, and covers no test', async (_, isTaken, questions) => {
  // Loaded on demand otherwise, which takes real time.
  await Promise.all([import('./pointanimation'), import('./badgeanimation')]);
  vi.useFakeTimers();
  // Asks for less motion, so celebrate returns before it needs a canvas.
  vi.stubGlobal('matchMedia', () => ({ matches: true }));
  const server = new CourseServer();
  let rows = [
    { Point: 50, Ref_UPM_ID: 1 },
    { Point: 5, Ref_UPM_ID: 2 },
  ];
  server.answers.set(POINTS, ({ searchParams }: URL) => {
    // A request without an id gives 0, which matches no row, so merely asking removes nothing.
    const seen = Number(searchParams.get('PointMappingID'));
    if (isTaken) rows = rows.filter(({ Ref_UPM_ID }) => Ref_UPM_ID !== seen);
    return rows;
  });
  server.answers.set(BADGE, [{ ImageUrl: '/star.svg', BadgeName: 'First finish' }]);
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideTranslateService(),
      provideDevice(),
      server.provider,
      { provide: LoggingService, useValue: { savePageSession() {} } },
    ],
  });
  const fixture = TestBed.createComponent(Rewards);
  const host = fixture.nativeElement.parentElement as HTMLElement;
  const test = Object.assign(document.createElement('dialog'), { className: 'quiz', open: true });
  host.append(test);
  const done = fixture.componentInstance.showPointPopup();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(server.calls).toHaveLength(1); // the second tells the server that she has seen the first points
  // testClosed already listens on this element, so the event arrives although it has left the
  // page, and later searches find no open test.
  test.remove();
  test.dispatchEvent(new Event('close'));
  // Each waits until the last one has gone.
  while (!host.textContent.includes('First finish')) await vi.advanceTimersByTimeAsync(500);
  const asked = server.calls.filter(({ name }) => name === POINTS);
  expect(asked.map(({ query }) => query.get('PointMappingID') ?? '')).toEqual(questions);

  host.querySelector('button')!.click();
  await done;
  const badge = server.calls.filter(({ name }) => name === BADGE);
  expect(badge.map(({ query }) => query.get('Action'))).toEqual(['GET', 'POST']);
});
