import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AppBase } from '../../appbase';
import type { QuizQuestion } from './quiz';
import { QuizMedia } from './quizmedia';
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

it.each([
  ['harbour:8081/Plates #2.svg', 'https://harbour:8081/Plates%20%232.svg'],
  ['http://harbour.example/plates.svg', 'http://harbour.example/plates.svg'],
  ['/pictures/plates.svg', '/pictures/plates.svg'],
  ['data:image/png;base64,iV/=', 'data:image/png;base64,iV/='],
])('finds the picture that a question names as %s', async (src, address) => {
  TestBed.configureTestingModule({
    providers: [{ provide: AppBase, useValue: { domainProtoCol: 'https://' } }],
  });
  const fixture = TestBed.createComponent(QuizMedia);
  fixture.componentRef.setInput('src', src);
  await fixture.whenStable();
  const { firstElementChild: picture } = fixture.nativeElement as HTMLElement;
  expect(picture?.getAttribute('src')).toBe(address);
});
