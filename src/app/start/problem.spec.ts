import { HttpErrorResponse, HttpHeaders } from '@angular/common/http';
import { problemOf } from './problem';

const answer = (status: number, minutesAgo = 0) => {
  const date = new Date(Date.now() - minutesAgo * 60_000).toUTCString();
  return new HttpErrorResponse({ status, headers: new HttpHeaders({ date }) });
};

it.each([
  ['no answer', new HttpErrorResponse({ status: 0 }), 'offline'],
  ['a gateway in its place', new HttpErrorResponse({ status: 504 }), 'offline'],
  ['a page in place of data', answer(200), 'offline'],
  ['a server out of order', answer(503), 'refused'],
  ['a server that lives in yesterday', answer(401, 1440), 'clock'],
])('when the settings cannot be had, takes %s for what it is', (_case, failure, problem) =>
  expect(problemOf(failure)).toBe(problem),
);
