import { type CourseState, STATE_NAMES } from '../../../learning/courses/coursestatus';
import type { Standing } from '../../../shared/chip';

interface StepKind {
  /** Translation key. */
  readonly name: string;
  readonly icon: string;
}

const KINDS: Readonly<Record<string, StepKind | undefined>> = {
  VORODEING: { name: 'STEPCOURSE', icon: 'book' },
  ASSESSMENT: { name: 'STEPASSESSMENT', icon: 'test' },
  TMS: { name: 'STEPTRAINING', icon: 'people' },
  LIBRARY: { name: 'STEPDOCUMENT', icon: 'shelf' },
  SURVEY: { name: 'STEPSURVEY', icon: 'talk' },
  ASSIGNMENT: { name: 'STEPASSIGNMENT', icon: 'file' },
  LEARNINGPATH: { name: 'STEPPATH', icon: 'route' },
};

/** What a step is, by its type in capital letters. */
export const kindOfStep = (type: string): StepKind => KINDS[type] ?? { name: '', icon: 'flag' };

export type OwnState = CourseState | 'failed';

/** How the learner stands in a step itself, where that says more than what the path makes of it. */
export function ownMark(own: OwnState | undefined, stage: CourseState): Standing | undefined {
  if (!own || own === stage || (own === 'not-started' && stage !== 'completed')) return undefined;
  return { state: own, name: own === 'failed' ? 'FAILED' : STATE_NAMES[own] };
}
