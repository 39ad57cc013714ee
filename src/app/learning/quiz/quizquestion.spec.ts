import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AppBase } from '../../appbase';
import type { QuizQuestion } from './quiz';
import { QuizQuestionView } from './quizquestion';

it('keeps both of two answers that come before the page is drawn again', async () => {
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: AppBase, useValue: { domainProtoCol: '' } }],
  });
  const fixture = TestBed.createComponent(QuizQuestionView);
  const options = [
    { id: 21, name: 'Vest' },
    { id: 22, name: 'Helmet' },
  ];
  fixture.componentRef.setInput('config', {});
  fixture.componentRef.setInput('question', { id: 2, questionTypeId: 2, name: 'What do you wear?', options });
  const answered: QuizQuestion[] = [];
  fixture.componentInstance.question.subscribe((question) => answered.push(question));
  await fixture.whenStable();
  for (const box of fixture.nativeElement.querySelectorAll('input') as Iterable<HTMLInputElement>)
    box.click();
  expect(answered.at(-1)?.options.map(({ selected }) => selected)).toEqual([true, true]);
});
