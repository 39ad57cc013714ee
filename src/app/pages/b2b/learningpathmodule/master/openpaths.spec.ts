import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { AppBase } from '../../../../appbase';
import { showEach } from '../../../../learning/offline/newest';
import { OfflinvOrodeingPathService } from '../../../../learning/offline/offlinelearningpath';
import type { PhonePath } from '../../../../learning/offline/phonefiles';
import { PhoneUploads } from '../../../../learning/offline/phoneuploads';
import { LearningPathService } from '../../../../learning/path/learningpathservice';
import { PathActivity } from '../pathactivity';
import { OpenPaths } from './openpaths';

it('shows what a phone has of a path and its nested path, and then what the server says of each', async () => {
  const found = { 1: new Subject<PhonePath>(), 2: new Subject<PhonePath>() };
  const base = { _commonService: { isMobile: () => true }, session: () => '1' };
  const phone = { sycronizationLPDetails: (id: 1 | 2) => found[id] };
  TestBed.configureTestingModule({
    providers: [
      OpenPaths,
      { provide: AppBase, useValue: base },
      { provide: LearningPathService, useValue: {} },
      { provide: OfflinvOrodeingPathService, useValue: phone },
      { provide: PathActivity, useValue: { record: () => undefined } },
      { provide: PhoneUploads, useValue: { syncVorodeLocalData: async () => 0 } },
    ],
  });
  const paths = TestBed.inject(OpenPaths);
  const says = (id: 1 | 2, Percentage: number) =>
    found[id].next({ Ref_LearningPath_ID: id, Percentage, StepDetails: [] } as unknown as PhonePath);
  const nested = paths.open('2');
  says(2, 0);
  await nested;

  const shown: unknown[] = [];
  const percentOf = (pathId: 1 | 2) => paths.holderOf({ pathId } as never).Percentage;
  const first = showEach(paths.load(1), () => shown.push([percentOf(1), percentOf(2)]));
  await vi.waitFor(() => expect(found[1].observed).toBe(true));
  says(1, 0);
  says(2, 0);
  await first;
  says(2, 50);
  says(1, 25);
  await vi.waitFor(() => expect(shown).toHaveLength(3));
  expect(shown.at(-1)).toEqual([25, 50]);
});
