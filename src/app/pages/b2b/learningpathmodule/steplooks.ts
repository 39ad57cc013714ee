import { type CourseState, STATE_NAMES } from '../../../learning/courses/coursestatus';
import type { Standing } from '../../../shared/chip';

/** For the organisation's style sheet. */
export const COLOURS = {
  completed: 'blue_box',
  'in-progress': 'purple_box',
  'not-started': 'grey_box',
} as const;

export type OwnState = CourseState | 'failed';

/** How the learner stands in a step itself, where that says more than what the path makes of it. */
export function ownMark(own: OwnState | undefined, stage: CourseState): Standing | undefined {
  if (!own || own === stage || (own === 'not-started' && stage !== 'completed')) return undefined;
  return { state: own, name: own === 'failed' ? 'FAILED' : STATE_NAMES[own] };
}
