/*
 * Runs the real service against a fake `post` that answers from the queue `replies`, so a test
 * sets both the answers and, by their order, what each further try receives.
 */
import { TestBed } from '@angular/core/testing';
import { defer } from 'rxjs';
import { BaseServiceHelper } from '../../appbase';
import { EnrollCourseService } from './enrollcourse';

const FAILS = new Error('503');
let replies: unknown[];
let service: EnrollCourseService;

beforeEach(() => {
  // `defer` takes a reply from the queue on subscription, so each request uses up exactly one.
  const post = () =>
    defer(async () => {
      const reply = replies.shift();
      if (reply === FAILS) throw FAILS;
      return reply;
    });
  TestBed.configureTestingModule({
    providers: [{ provide: BaseServiceHelper, useValue: { _apiService: { post } } }],
  });
  service = TestBed.inject(EnrollCourseService);
});

// The third argument, 2, is the number of tries, which only `enrollLearningPath` reads. Two empty
// answers use them up, so the third reply is not fetched; a failed request ends it at once.
it.each([
  ['enrollcourse', ['MODULEENROLLED'], 'joined'],
  ['enrollcourse', [null], 'joined'],
  ['enrollassess', ['ENROLLATTEMPTSEXCEEDED'], 'ENROLLATTEMPTSEXCEEDED'],
  ['enrollassess', [FAILS], 'ENROLLFAILED'],
  ['enrollLearningPath', ['MODULEENROLLED'], 'joined'],
  ['enrollLearningPath', ['ENROLLATTEMPTSEXCEEDED', 'MODULEENROLLED'], 'ENROLLATTEMPTSEXCEEDED'],
  ['enrollLearningPath', ['', 'MODULEENROLLED'], 'joined'],
  ['enrollLearningPath', ['', '', 'MODULEENROLLED'], 'ENROLLFAILED'],
  ['enrollLearningPath', [FAILS, 'MODULEENROLLED'], 'ENROLLFAILED'],
] as const)('%s answers %j with %s', async (join, answers, outcome) => {
  replies = [...answers];
  expect(await service[join]('7', 21, 2)).toBe(outcome);
});

it('joins once when asked twice, and again when asked later', async () => {
  replies = ['MODULEENROLLED', 'ENROLLATTEMPTSEXCEEDED'];
  // Both calls share the key "Assess/21", as number and text give the same one, so a single reply
  // serves both.
  const twice = [service.enrollassess('7', 21), service.enrollassess('7', '21')];
  expect(await Promise.all(twice)).toEqual(['joined', 'joined']);
  expect(await service.enrollassess('7', 21)).toBe('ENROLLATTEMPTSEXCEEDED');
});
