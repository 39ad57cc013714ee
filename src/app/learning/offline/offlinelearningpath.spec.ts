import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { ApiService } from '../../api/apiservice';
import { CommonService } from '../../common/common';
import { OfflinvOrodeingPathService } from './offlinelearningpath';
import type { PhoneStep } from './phonefiles';
import { MemoryPhone } from './testing';

it('follows a path whose steps were removed, added and moved, and keeps their copies', async () => {
  const phone = new MemoryPhone();
  let steps: readonly Partial<PhoneStep>[] = [1, 2, 3].map((ModuleID) => ({ ModuleID, StepNo: ModuleID }));
  const reply = () => [
    { Ref_LearningPath_ID: 21, StepDetails: steps.map((step) => ({ ...step, Step: 'VORODEING' })) },
  ];
  let asked = () => undefined as void;
  const api = { get: (path: string) => (asked(), of(path.includes('LearningPath') ? reply() : [])) };
  TestBed.configureTestingModule({
    providers: [
      phone.providers,
      { provide: ApiService, useValue: api },
      { provide: CommonService, useValue: { isMobile: () => true, isOnLine: () => true } },
    ],
  });
  phone.signIn('41');
  const offline = TestBed.inject(OfflinvOrodeingPathService);
  const load = async () =>
    (await firstValueFrom(offline.sycronizationLPDetails(21)))?.StepDetails as readonly PhoneStep[];
  const [first] = await load();
  const download = offline.downloadFileQueue({ ...first, ModuleDownloadUrl: 'harbour.example/1/a.pdf' });
  await vi.waitFor(() => expect(phone.transfers).toHaveLength(1));
  phone.transfers[0].end();
  await download;

  steps = [3, 4, 1].map((ModuleID, at) => ({ ModuleID, StepNo: at + 1 }));
  expect((await load()).map(({ IsDownloadedOffline, ModuleID }) => [ModuleID, IsDownloadedOffline])).toEqual([
    [3, '0'],
    [4, '0'],
    [1, '1'],
  ]);

  // Another learner signs in before the answer comes.
  steps = [{ ModuleID: 5, StepNo: 1 }];
  asked = () => phone.signIn('42');
  await load();
  const paths = phone.read<{ Ref_UserId: string }[]>('LPWithCourseDetails.json');
  expect(paths.map(({ Ref_UserId }) => Ref_UserId)).toEqual(['41']);
});
