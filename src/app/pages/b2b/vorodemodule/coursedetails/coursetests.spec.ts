import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { CourseTests } from './coursetests';

it.each([
  ['Locked', 0, 'IN PROGRESS', 'TESTOPENSLATER'],
  ['Launch', 1, 'Completed', 'AFTERTHECOURSE TAKETEST'],
  ['Locked', 2, 'Completed', 'ASSESSMENTISLOCKED'],
])('says whether a test can be taken: %s after %i attempts', async (availability, attempts, status, text) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const course = {
    id: 7,
    courseStatus: status,
    Post_Assestment_ID: 902,
    PostAssessmentName: 'Final test',
    PostAssess_Availibility: availability,
    PostAssessmentNoOfAttempts: attempts,
  };
  const page = TestBed.createComponent(CourseTests, { bindings: [inputBinding('course', () => course)] });
  await page.whenStable();
  const row = (page.nativeElement as HTMLElement).querySelector('.row')!;
  expect(row.textContent.replace(/\s+/g, ' ').trim()).toBe(`Final test ${text}`);
});
