import type { AssessmentSeed } from './quizzes.ts';

/** What a catalogue of courses is made of. The catalogues themselves stand beside this file. */
export type TopicSeed = {
  readonly id: number;
  readonly name: string;
  readonly text: string;
  readonly parent?: number;
};

/** Folder under `dev-server/packages` that plays the course, or a file under `dev-server/media`, or an address. */
export type Play =
  | { readonly type: 'SCORM Course'; readonly folder: string }
  | { readonly type: 'Microlearning Course' }
  | { readonly type: 'Audio Course' | 'Video Course' | 'Single File Course'; readonly file: string }
  | { readonly type: 'Video Course' | 'You Tube Course' | 'Direct Linked Course'; readonly address: string };

export type CourseSeed = {
  readonly id: number;
  readonly topic: number;
  readonly name: string;
  readonly text: string;
  readonly play: Play;
  readonly minutes: number;
  readonly level: 'Beginner' | 'Intermediate' | 'Advanced';
  readonly mandatory?: boolean;
  readonly certificate?: boolean;
  readonly expired?: boolean;
  /** In the catalogue for everybody: a learner has it after joining. */
  readonly offered?: boolean;
  /** Days from today; below 0 is the past. Courses start 60 days ago unless they say otherwise. */
  readonly starts?: number;
  readonly due?: number;
  readonly provider?: string;
  /** "type: level" */
  readonly skills?: readonly string[];
  readonly picture?: string;
  /** Assessments that belong to it. */
  readonly before?: number;
  readonly after?: number;
  /** Plays inside the details page instead of a window of its own. */
  readonly inPage?: boolean;
  /** What the reader of `packages/reader` shows: one text for each card … */
  readonly cards?: readonly string[];
  /** … and at the end a question with its right answer first. */
  readonly question?: readonly [ask: string, right: string, ...wrong: string[]];
};

export type StepSeed = {
  /** Documents to read along with it, and web pages. */
  readonly documents?: readonly (number | string)[];
} & (
  | {
      readonly step: 'VORODEING';
      readonly course: number;
      readonly condition: 'COMPLETED' | 'NOT STARTED';
      /** It was there too early or too late for this learner, who may leave it out. */
      readonly missed?: 'expired' | 'locked';
    }
  /** A path as a step, done at the percentage of the condition. */
  | { readonly step: 'LEARNINGPATH'; readonly path: number; readonly condition: number }
  | { readonly step: 'LIBRARY'; readonly document: number; readonly condition: 'VIEWED' }
  | {
      readonly step: 'ASSESSMENT' | 'TMS' | 'SURVEY' | 'ASSIGNMENT';
      readonly id: number;
      readonly name: string;
      readonly condition: string;
    }
);

export type PathSeed = {
  readonly id: number;
  readonly name: string;
  readonly text: string;
  readonly due: number;
  readonly expires: number;
  readonly certificate: boolean;
  /** It is there only as a step of others. */
  readonly inner?: boolean;
  /** Learners see it, and join when they like. */
  readonly offered?: boolean;
  readonly steps: readonly StepSeed[];
};

export type Catalogue = {
  readonly topics: readonly TopicSeed[];
  readonly courses: readonly CourseSeed[];
  readonly paths: readonly PathSeed[];
  readonly assessments: readonly AssessmentSeed[];
  /** Competency type -> colour of its mark. */
  readonly skillColours: Readonly<Record<string, string>>;
};

/** A SCORM course that the reader shows from its cards. */
export const reader: Play = { type: 'SCORM Course', folder: 'reader' };
export const micro: Play = { type: 'Microlearning Course' };
