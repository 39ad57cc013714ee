import type { CourseCompetencyRow, VorodeCourse } from '../model/course';
import {
  certificateFields,
  competencyGroups,
  isAllDone,
  isFutureDate,
  ratingPopover,
  shownDay,
  shownDuration,
  shownMoment,
  viewOf,
} from './courseview';

const course = (fields: Partial<VorodeCourse>): VorodeCourse => ({ id: 1, topicId: 1, ...fields });

it.each([
  [{ courseStatus: 'Equivalent Completed' }, true],
  [{ courseStatus: 'PASSED', PreAssessmentName: 'Before', PreAssessmentstatus: 'Passed' }, true],
  [{ courseStatus: 'Completed', PostAssessmentName: 'After', PostAssessmentStatus: 'Not Started' }, false],
  [{ courseStatus: 'In Progress' }, false],
  [{}, false],
])('counts %o as all done: %s', (fields, isDone) => expect(isAllDone(course(fields))).toBe(isDone));

it('opens a course on its first day, not before', () => {
  const now = new Date(2026, 4, 12, 0, 1);
  const starts = (courseStartDate: string | null) => isFutureDate(course({ courseStartDate }), now);
  expect([starts('12/05/2026'), starts('13/05/2026'), starts('02/06/2026'), starts(null)]).toEqual([
    false,
    true,
    true,
    false,
  ]);
  const later = { courseStartDate: '13/05/2999' };
  expect(viewOf(course(later), 'en').wayIn).toBe('OPENSLATER');
  expect(viewOf(course({ ...later, IsEnrolled: 'NO' }), 'en').wayIn).toBe('JOINCOURSE');
});

it('groups competencies and keeps their levels in order', () => {
  const row = (CompetencyName: string, ProficiencyName: string): CourseCompetencyRow => ({
    CompetencyType: 'Core',
    CompetencyName,
    ProficiencyName,
    Color: 'green',
  });
  const groups = competencyGroups([
    row('Hygiene', 'basic'),
    row('Stock', 'basic'),
    row('Hygiene', 'advanced'),
  ]);
  expect(groups.map(({ CompetencyName, ProficiencyName }) => [CompetencyName, ...ProficiencyName])).toEqual([
    ['Hygiene', 'basic', 'advanced'],
    ['Stock', 'basic'],
  ]);
});

it('shows a course of which the server says next to nothing', () => {
  expect(ratingPopover(course({})).map(({ Counts }) => Counts)).toEqual([0, 0, 0, 0, 0]);
  expect(certificateFields(course({ Score: '-' }), false)).toEqual({
    ModuleName: '',
    ModuleDate: '',
    ModuleScore: '0',
  });
});

it('writes dates and times for people', () => {
  const now = new Date(2026, 4, 13, 9);
  expect(shownDay('12/05/2026', 'en')).toBe('12 May 2026');
  expect(shownMoment('12/05/2026 04:40 PM', 'en', now)).toBe('Yesterday, 16:40');
  expect(shownMoment('11/05/2026 12:05 AM', 'en', now)).toBe('11 May 2026');
  expect(['-', 'NA', undefined].map((text) => shownMoment(text, 'en', now))).toEqual(['', '', '']);
  expect(['01:05:20', '00:38:00', '00:00:40', '', '-'].map((text) => shownDuration(text, 'en'))).toEqual([
    '1 hr 5 min',
    '38 min',
    '40 sec',
    '',
    '',
  ]);
});
