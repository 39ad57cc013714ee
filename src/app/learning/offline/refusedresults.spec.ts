import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { CourseServer } from '../testing';
import { RefusedResults } from './refusedresults';

const MAIL = 'POST Admin/Logging/sendException';

it.each([
  [404, ['Tides'], 1],
  [503, [], 0],
])('names a course whose results meet a %i: %j, and tells support %i times', async (status, names, mails) => {
  localStorage.clear();
  const server = new CourseServer();
  server.answers.set(MAIL, 'ok');
  TestBed.configureTestingModule({ providers: [server.provider] });
  const refused = TestBed.inject(RefusedResults);
  const failure = new HttpErrorResponse({ status });
  const meet = () => expect(refused.follow('Tides', Promise.reject(failure))).rejects.toBe(failure);
  await meet();
  await meet();
  expect([[...refused.names], server.bodies(MAIL).length]).toEqual([names, mails]);
});
