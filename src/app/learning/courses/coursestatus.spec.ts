/*
 * Checks that a course's own status and those of its named tests must all be done; "Incomplete"
 * contains "complete" and must still not pass.
 */
import { isAllDone } from './coursestatus';

it.each([
  [{ courseStatus: 'Equivalent Completed' }, true],
  [
    { courseStatus: 'PASSED', PreAssessmentName: 'Before', PreAssessmentstatus: 'Equivalent Completed' },
    true,
  ],
  [{ courseStatus: 'Completed', PostAssessmentName: 'After', PostAssessmentStatus: 'Not Started' }, false],
  [{ courseStatus: 'Completed', PostAssessmentName: 'After', PostAssessmentStatus: 'Incomplete' }, false],
  [{ courseStatus: 'In Progress' }, false],
  [{}, false],
])('counts %o as all done: %s', (fields, isDone) =>
  expect(isAllDone({ id: 1, topicId: 1, ...fields })).toBe(isDone),
);
