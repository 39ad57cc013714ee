import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NetworkWatch } from '../../../../common/networkwatch';
import { LateSubmissions } from '../../../../learning/quiz/latesubmissions';
import { CourseTests } from './coursetests';

it.each([
  ['Locked', 0, 'Not Started', 'PASSMARK TESTOPENSLATER'],
  // The lock is from before the course was completed.
  ['Locked', 0, 'Not Started', 'AFTERTHECOURSE PASSMARK TAKETEST', 'Completed'],
  ['Launch', 1, 'Not Started', 'AFTERTHECOURSE PASSMARK TAKETEST'],
  ['Launch', 1, 'Failed', 'AFTERTHECOURSE TESTNOTPASSED PASSMARK Highest Score 40 TAKETESTAGAIN'],
  ['Locked', 2, 'Failed', 'TESTNOTPASSED PASSMARK ASSESSMENTISLOCKED Highest Score 40'],
  ['Expired', 1, 'Failed', 'TESTNOTPASSED PASSMARK ASSESSMENTHASEXPIRED Highest Score 40'],
  ['Launch', 1, 'Under evaluation', 'AFTERTHECOURSE UNDEREVALUATION TAKETESTAGAIN'],
  ['Locked', 1, 'Passed', 'AFTERTHECOURSE TESTPASSED Highest Score 40'],
  // Handed in without a connection.
  ['Launch', 0, 'Not Started', 'NOTDECLARED PROGRESSWAITS', 'Completed', true],
])(
  'says of a test that is open (%s), after %i attempts %s: %s',
  async (availability, attempts, status, text, courseStatus = 'In Progress', isWaiting = false) => {
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: LateSubmissions, useValue: { isWaiting: () => isWaiting } },
        { provide: NetworkWatch, useValue: { isOffline: () => isWaiting } },
      ],
    });
    const course = {
      id: 7,
      courseStatus,
      Post_Assestment_ID: 902,
      PostAssessmentName: 'Final test',
      PostAssess_Availibility: availability,
      PostAssessmentNoOfAttempts: attempts,
      PostAssessmentStatus: status,
      PostAssessmentPassingScore: 80,
      PostAssessmentYourHighScore: '40',
      Post_ScoreDisplay_Text: 'Highest Score',
    };
    const page = TestBed.createComponent(CourseTests, { bindings: [inputBinding('course', () => course)] });
    await page.whenStable();
    const row = (page.nativeElement as HTMLElement).querySelector('.row')!;
    expect(row.textContent.replace(/\s+/g, ' ').trim()).toBe(`Final test ${text}`);
  },
);
