import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../../device';
import { AppBase } from '../../appbase';
import { CourseServer } from '../testing';
import { ratingRows, RatingService, ratingSummary, starOptions } from './rating';

it.each([
  [{ courseID: 301, rating_5: 6, rating_4: '2', rating_1: 0 }, [5, 6, 4, 2, 1, 0]],
  [[{ best: 3, good: 1 }], [2, 3, 1, 1]],
  [undefined, []],
])('reads the counts of %o', (counts, rows) => {
  expect(ratingRows(counts).flatMap(({ Rating, Counts }) => [Rating, Counts])).toEqual(rows);
});

it('adds up ratings, also where there are none', () => {
  const rows = ratingRows({ rating_2: 1, rating_1: 2 }, '1.3');
  const { total, average, rows: shown } = ratingSummary([...rows, { Rating: 0, Counts: 9, AVGRating: 5 }]);
  expect([total, average, shown.map(({ share }) => share)]).toEqual([3, '1.3', [33, 67]]);
  expect(ratingSummary([{ Rating: 5, Counts: 0, AVGRating: 0 }]).rows[0].share).toBe(0);
  expect(ratingSummary([])).toEqual({ total: 0, average: 0, rows: [] });
});

it('lists the stars from one up, in whatever order the server sends them', () => {
  const options = ['10', '9', 1].map((RatingOptionSequence) => ({ RatingOptionSequence }));
  expect(starOptions(options)).toEqual([options[2], options[1], options[0]]);
  expect(starOptions(null)).toEqual([]);
});

it.each([
  ['stored', 5, [{ Rating: 5, Response: 'Rating saved successfully' }], true, []],
  ['refused', 5, [{ Rating: 5, Response: 'Rated already' }], false, ['RATINGNOTSAVED']],
  ['lost', 5, undefined, false, ['RATINGNOTSAVED']],
  ['asked for', 0, [{ Rating: 5, Response: '' }], true, []],
])('says whether stars were %s', async (_, stars, reply, isTaken, told) => {
  const server = new CourseServer();
  if (reply) server.answers.set('POST v1/FeedBack/Rating', reply);
  const said: string[] = [];
  const base = {
    domainId: '12',
    log: () => undefined,
    _globalErrorHandler: { logError: () => undefined },
    _modalService: { error: (text: string) => said.push(text) },
  };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      provideDevice(),
      server.provider,
      { provide: AppBase, useValue: base },
    ],
  });
  const rows = await TestBed.inject(RatingService).giveStars('DOCUMENT', 7, stars);
  expect([!!rows, said]).toEqual([isTaken, told]);
});
