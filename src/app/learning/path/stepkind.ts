import type { LPStepType } from './learningpath';

/** In what the types of step differ, but for how they open: see `placeOfStep` and `launchStep`. */
interface StepKind {
  /** Translation key. */
  readonly name: string;
  readonly icon: string;
  /** The status of a learner who is through with it. Courses, surveys and paths have rules of their own. */
  readonly done?: string;
  /** How the server hears that the learner has closed it. */
  readonly closing?: string;
  /** Nobody can take it here, so it bars no way. The path counts it when somebody has recorded it. */
  readonly isElsewhere?: true;
}

const KINDS: Readonly<Record<string, StepKind | undefined>> = {
  VORODEING: { name: 'STEPCOURSE', icon: 'book' },
  ASSESSMENT: { name: 'STEPASSESSMENT', icon: 'test', done: 'PASSED', closing: 'ASSESSMENT' },
  TMS: { name: 'STEPTRAINING', icon: 'people', done: 'PRESENT', closing: 'AGENDA' },
  LIBRARY: { name: 'STEPDOCUMENT', icon: 'shelf', done: 'VIEWED', closing: 'LIBRARY' },
  SURVEY: { name: 'STEPSURVEY', icon: 'talk', closing: 'SURVEY', isElsewhere: true },
  ASSIGNMENT: {
    name: 'STEPASSIGNMENT',
    icon: 'file',
    done: 'PASSED',
    closing: 'ASSIGNMENT',
    isElsewhere: true,
  },
  LEARNINGPATH: { name: 'STEPPATH', icon: 'route' },
} satisfies Record<LPStepType, StepKind>;

/** What a step is, by its type as `comparable` gives it. A server may know more types. */
export const kindOfStep = (type: string): StepKind => KINDS[type] ?? { name: '', icon: 'flag' };
