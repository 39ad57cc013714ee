import type { CourseCompetencyRow, VorodeCourse } from '../../../../learning/courses/course';
import { certificateFields, competencyGroups, isFutureDate, viewOf } from './courseview';

const course = (fields: Partial<VorodeCourse>): VorodeCourse => ({ id: 1, topicId: 1, ...fields });

it('opens a course on its first day, not before', () => {
  const now = new Date(2026, 4, 12, 0, 1);
  const starts = (courseStartDate: string | null) => isFutureDate(course({ courseStartDate }), now);
  expect(['12/05/2026', '12/05/2026 09:00 AM', '13/05/2026', '02/06/2026', null].map(starts)).toEqual([
    false,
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
  const begun = course({ Score: 'null' });
  expect(viewOf(begun, 'en').facts).toEqual([]);
  expect(certificateFields(begun, false)).toEqual({
    ModuleName: '',
    ModuleDate: '',
    ModuleScore: '',
  });
});
