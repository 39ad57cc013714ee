import { TestBed } from '@angular/core/testing';
import { of, Subject } from 'rxjs';
import { AppBase } from '../../../../appbase';
import { CommonService } from '../../../../common/common';
import type { AssessmentData } from '../../../../learning/quiz/assessments';
import { AssessmentSharedDataService } from '../../../../learning/quiz/assessmentshareddata';
import { AssessLists } from './assesslists';

it('shows the result of a test that was handed in late', async () => {
  const eventAnnouced$ = new Subject<string>();
  const common = { eventAnnouced$, isAppInitialized: async () => '41', getQueryStringValue: () => null };
  let status = 'Not Started';
  const source = {
    data: undefined as AssessmentData | undefined,
    getAssessmentData: () => of({ topics: [], assessmentList: [{ id: 901, status }] }),
  };
  TestBed.configureTestingModule({
    providers: [
      AssessLists,
      { provide: AppBase, useValue: { _commonService: common, domainId: '41', session: () => '41' } },
      { provide: CommonService, useValue: common },
      { provide: AssessmentSharedDataService, useValue: source },
    ],
  });
  TestBed.inject(AssessLists).open();
  await vi.waitFor(() => expect(source.data?.assessmentList[0].status).toBe('Not Started'));
  status = 'Passed';
  eventAnnouced$.next('sync VorodeLocal Data');
  await vi.waitFor(() => expect(source.data?.assessmentList[0].status).toBe('Passed'));
});
