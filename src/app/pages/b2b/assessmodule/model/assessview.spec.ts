import type { AssessmentRow } from '../../../../learning/quiz/assessments';
import { certificateFields, viewOf } from './assessview';

const now = new Date(2026, 4, 13, 9);
const passed: AssessmentRow = {
  id: 911,
  Topic_ID: 3,
  status: 'Passed',
  availability: 'Launch',
  reviewStatus: 'completed',
  displayResultType: 'Immediate',
  percentage: 83,
  Date: '12/05/2026 10:00:00',
};
const delayed = (ResultDateAndtime: string) => ({ displayResultType: 'Delayed', ResultDateAndtime });

it.each<[string, Partial<AssessmentRow>, boolean]>([
  ['at once', {}, true],
  ['from its day on', delayed('5/13/2026 8:59:00 AM'), true],
  ['not before its day', delayed('5/13/2026 9:01:00 PM'), false],
  ['not without a day', delayed(''), false],
  ['not before somebody has marked it', { reviewStatus: 'pending' }, false],
  ['not while it is marked again', { status: 'Under evaluation' }, false],
  ['never where results are kept back', { displayResultType: 'NORESULT' }, false],
])('tells a result %s', (_, fields, isTold) => {
  expect(viewOf({ ...passed, ...fields }, 'en', now).facts).toEqual(
    isTold
      ? [
          { name: 'RESULTTHATCOUNTS', value: '83%' },
          { name: 'TAKENON', value: '12 May 2026' },
        ]
      : [],
  );
});

it.each<[Partial<AssessmentRow>, string, string]>([
  [{ status: 'Not Started' }, 'STARTTEST', ''],
  [{}, 'TAKETESTAGAIN', ''],
  [{ IsEnrolled: 'NO' }, 'JOINTEST', ''],
  [{ availability: 'Expired' }, '', 'ASSESSMENTHASEXPIRED'],
  [{ availability: 'Locked', status: 'Failed' }, '', 'ASSESSMENTISLOCKED'],
  [{ status: 'Not Declared', ...delayed('2026-05-20T08:00:00') }, 'TAKETESTAGAIN', 'RESULTCOMESON'],
  [{ status: 'Not Declared', ...delayed('5/12/2026 8:00:00 AM') }, 'TAKETESTAGAIN', ''],
  [{ status: 'Not Declared', displayResultType: 'NORESULT' }, 'TAKETESTAGAIN', 'RESULTISNOTTOLD'],
])('with %o offers "%s" and says "%s"', (fields, wayIn, note) => {
  expect(viewOf({ ...passed, ...fields }, 'en', now)).toMatchObject({ wayIn, note });
});

it.each([
  ['Passed', 'PASSED', false],
  ['EquivalentCompleted', 'PASSED', false],
  ['Failed', 'FAILED', false],
  ['Not Started', 'EXPIRED', true],
])('closes on somebody who has "%s": %s', (status, name, isMissed) => {
  const view = viewOf({ ...passed, availability: 'Expired', status }, 'en', now);
  expect(view).toMatchObject({ chip: { name }, isMissed, note: 'ASSESSMENTHASEXPIRED' });
});

it('writes a fixed duration to the second', () => {
  const duration = (seconds: number) =>
    viewOf({ ...passed, TimeBaseAssessment: 'fixed', duration: seconds }, 'en').duration;
  expect([65, 3700].map(duration)).toEqual(['1 min 5 sec', '1 hr 1 min 40 sec']);
});

it('has a certificate of an assessment made under its own kind', () => {
  expect(certificateFields({ ...passed, name: 'Kitchen safety check' })).toEqual({
    ModuleType: 'AMS',
    ModuleName: 'Kitchen safety check',
    ModuleDate: '12/05/2026 10:00:00',
    ModuleScore: '83',
  });
});
