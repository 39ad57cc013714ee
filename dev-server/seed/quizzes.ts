/** What a quiz is made of. The quizzes themselves stand beside this file; `dev-server/learning/quizzes.ts` makes players' records of them. */
export type QuestionSeed = {
  readonly ask: string;
  /** 1 unless it says otherwise. */
  readonly marks?: number;
  readonly category?: string;
  readonly level?: 'Easy' | 'Tricky';
  /** Seconds, where each question has its own time. */
  readonly seconds?: number;
  /** A picture, film or sound above the answers: an address below the organisation's own. */
  readonly show?: string;
  /** A file to open beside the question, and what it is called. */
  readonly attachment?: readonly [file: string, name: string];
  /** The answers make sense in one order only. */
  readonly inOrder?: boolean;
} & AnswerSeed;

export type AnswerSeed =
  /** One right answer, which stands first here. */
  | { readonly one: readonly OptionSeed[] }
  | { readonly right: readonly OptionSeed[]; readonly wrong: readonly OptionSeed[] }
  /** What stands before each field -> what may be typed there. */
  | { readonly typed: Readonly<Record<string, readonly string[]>> }
  /** Each thing with its counterpart. */
  | { readonly pairs: Readonly<Record<string, string>> }
  /** A text that a person marks. */
  | {
      readonly essay: 'answer' | 'case study';
      readonly shortest?: number;
      readonly longest?: number;
    };

/** A text, or a text with a picture. */
export type OptionSeed = string | readonly [text: string, picture: string];

export type AssessmentSeed = {
  readonly id: number;
  readonly topic: number;
  readonly name: string;
  readonly text: string;
  readonly picture?: string;
  /** Belongs to a course, so that no list shows it. */
  readonly inCourse?: boolean;
  readonly mandatory?: boolean;
  readonly certificate?: boolean;
  readonly expired?: boolean;
  /** In the catalogue for everybody: a learner has it after joining. */
  readonly offered?: boolean;
  /** Days from today; below 0 is the past. */
  readonly starts?: number;
  /** Percent. */
  readonly pass?: number;
  /** After so many attempts it is locked. */
  readonly attempts?: number;
  readonly counts?: 'First Attempt Score' | 'Highest Score' | 'Latest Attempt Score' | 'Average Score';
  /** Minutes for everything, or seconds for each question, or for questions that don't name their own. */
  readonly clock?: { readonly minutes: number } | { readonly each: number } | { readonly mostly: number };
  /** "old" leaves it to the settings that came before all others. A number: declared so many days from today. */
  readonly result?: 'now' | 'never' | 'old' | number;
  readonly report?: boolean;
  /** Questions on one page. */
  readonly page?: number;
  readonly shuffled?: boolean;
  readonly moves?: 'freely' | 'forward' | 'in line' | 'by itself';
  /** Category -> percent that it needs; 0 for none. Questions stand under tabs. */
  readonly categories?: Readonly<Record<string, number>>;
  readonly passed?: string;
  readonly failed?: string;
  readonly questions: readonly QuestionSeed[];
};

/** Attempts that learners handed in before the start. */
export type ResultSeed = {
  readonly learner: number;
  readonly assessment: number;
  /** Days ago and percent of each attempt. */
  readonly attempts: readonly (readonly [days: number, percent: number])[];
  /** A person has marked the texts. */
  readonly reviewed?: boolean;
  readonly equivalent?: boolean;
  readonly comment?: string;
};
