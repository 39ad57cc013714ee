import { ratingRows, ratingSummary, starOptions } from './rating';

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
