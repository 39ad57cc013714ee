import { daysOf, trainingsOn } from './month';

it.each([
  ['March 2021', 2021, 2, '28 | 1-31 | 1-10'],
  ['August 2021, which starts on a Sunday', 2021, 7, ' | 1-31 | 1-11'],
  ['July 2021, which ends on a Saturday', 2021, 6, '27-30 | 1-31 | 1-7'],
  ['February 2015, four whole weeks', 2015, 1, ' | 1-28 | 1-7'],
  ['January 2022, which needs six weeks', 2022, 0, '26-31 | 1-31 | 1-5'],
])('fills the weeks of %s', (_, year, month, expected) => {
  const { daysInLastMonth, daysInThisMonth, daysInNextMonth } = daysOf(year, month);
  const runs = [daysInLastMonth, daysInThisMonth, daysInNextMonth].map((run) =>
    [...new Set([run.at(0), run.at(-1)])].join('-'),
  );
  expect(runs.join(' | ')).toBe(expected);
});

it('gives a day one dot for each state of its trainings', () => {
  const training = (TrainingStatus: string, EquivalentStatus = '') => ({
    TrainingName: TrainingStatus,
    TrainingStatus,
    EquivalentStatus,
  });
  const data = [
    { DateOfTraining: '07/03/2021', Training: [training('Accepted'), training('ACCEPTED')] },
    { DateOfTraining: '7/03/2021', Training: [training('no response'), training('No Response')] },
    { DateOfTraining: '7/3/2021', Training: [training('Rejected', 'EquivalentAttended')] },
    { DateOfTraining: '17/3/2021', Training: [training('Cancelled')] },
  ];
  expect(trainingsOn(7, data).dots).toEqual(['green', 'orange', 'yellow']);
  expect(trainingsOn(7, data).names).toHaveLength(5);
});
