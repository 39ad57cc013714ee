/*
 * Feeds raw rows to `preparedCourses`, then gives each status word to `countedAs`, `picturedAs`
 * and `isDone` together, because the three read the same word by different rules.
 */
import { preparedCourses } from './course';
import { countedAs, isDone, picturedAs } from './coursestatus';

it('prepares courses for a list, whatever the reply is', () => {
  const course = { id: 1, topicId: 3, courseStartDate: '12/05/2026' };
  // One row of three is left: the filter drops the one without a start date, and null has to be
  // gone before it, since the filter destructures each row.
  const [shown, ...others] = preparedCourses(
    [
      null,
      { ...course, courseStartDate: null },
      {
        ...course,
        downloadURL: 'harbour.example/1.zip',
        assessmentDownloadURL: '-',
        pre_assessmentLaunchURL: '',
      },
    ],
    'https://',
  );
  expect(others).toEqual([]);
  // Only an address without a protocol gets the prefix; "-" and an empty text mean there is none
  // and stay as they are.
  expect(shown).toMatchObject({
    downloadURL: 'https://harbour.example/1.zip',
    assessmentDownloadURL: '-',
    pre_assessmentLaunchURL: '',
  });
  // Courses that the lists hold already are prepared again when another screen loads them.
  expect(preparedCourses([shown], 'https://')).toEqual([shown]);
  expect(preparedCourses({ Message: 'Maintenance' }, 'https://')).toEqual([]);
});

// Columns after the status: counted, pictured, done. "Passed" is done and pictured but not
// counted.
it.each([
  ['NOTSTARTED', 'not-started', 'not-started', false],
  ['NotStarted', 'not-started', 'not-started', false],
  ['in progress', 'in-progress', 'in-progress', false],
  ['InProgress', undefined, 'in-progress', false],
  ['equivalent COMPLETED', 'completed', undefined, true],
  ['Passed', undefined, 'completed', true],
  ['Failed', undefined, 'in-progress', false],
  [undefined, undefined, 'not-started', false],
])('reads the status "%s"', (status, counted, pictured, done) => {
  expect([countedAs(status), picturedAs(status), isDone(status)]).toEqual([counted, pictured, done]);
});
