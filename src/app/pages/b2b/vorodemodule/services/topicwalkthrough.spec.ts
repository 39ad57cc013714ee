import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { AppBase } from '../../../../appbase';
import { type WalkthroughStatus, WalkthroughService } from '../../../../appservices/walkthrough';
import { TopicWalkthrough } from './topicwalkthrough';

it('is due once on each kind of device', async () => {
  const row = { Walkthrough_Caption: 'ElernHomeTutorialUser', IsWalkthroughDone: 1 };
  let rows: WalkthroughStatus[] = [{ ...row, Platform: 'MOB' }];
  const server = {
    walkthroughStatus: () => of(rows),
    updateWalkthroughStatus: (...[, , , isDone, Platform]: [string, string, string, boolean, 'WEB']) => {
      rows = [
        ...rows.filter((row) => row.Platform !== Platform),
        { ...row, Platform, IsWalkthroughDone: +isDone },
      ];
      return of(true);
    },
  };
  TestBed.configureTestingModule({
    providers: [
      TopicWalkthrough,
      { provide: WalkthroughService, useValue: server },
      { provide: AppBase, useValue: { _commonService: { isMobile: () => false }, session: () => '5101' } },
    ],
  });
  const tour = TestBed.inject(TopicWalkthrough);
  await tour.walkthrough();
  expect(tour.elernHomeWalkthrough()).toBe(true);
  await tour.updateUserWalkthrough();
  await tour.walkthrough();
  expect(tour.elernHomeWalkthrough()).toBe(false);
});
