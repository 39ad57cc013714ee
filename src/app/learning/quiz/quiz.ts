import type { Id } from '../courses/course';

/** A quiz as the server sends it, and as the player keeps it with the learner's answers. Any field may be missing or null. */
export interface Quiz {
  readonly id: Id;
  readonly name?: string;
  readonly description?: string;
  readonly IsCertificate?: boolean | number | string;
  readonly config: QuizConfig;
  readonly questions: readonly QuizQuestion[];
}

export interface QuizConfig {
  /** Counts for nothing with `autoMove`. */
  readonly allowBack?: boolean;
  readonly allowReview?: boolean;
  /** Choosing an answer leads on to the next question. */
  readonly autoMove?: boolean;
  /** Of the whole attempt: minutes as the server sends it, the seconds left once the clock runs. */
  readonly duration?: number;
  /** Questions shown at once. */
  readonly pageSize?: number;
  readonly requiredAll?: boolean;
  readonly shuffleQuestions?: boolean;
  readonly shuffleOptions?: boolean;
  /** Without it the attempt has no time limit. */
  readonly showClock?: boolean;
  readonly showPager?: boolean;
  /** In percent. */
  readonly passingScore?: Id;
  readonly totalScore?: Id;
  readonly scoreDisplayType?: string;
  readonly scoreCalculationType?: string;
  readonly assessmentPassFeedBack?: string;
  readonly assessmentFailFeedBack?: string;
  readonly lockOnNoOfAttempt?: Id;
  readonly assessmentActive?: boolean;
  readonly template?: string;
  readonly attemptHistory?: readonly AttemptHistoryEntry[];
  /** Whether the answers are listed with the result: in quizzes without `displayResultType`, and in those with one. */
  readonly isShowReport?: boolean | string;
  readonly displayShowReport?: boolean | string;
  /** Question after question, without a choice. */
  readonly LinearMode?: boolean;
  readonly assessmenttype?: string;
  readonly displayResultType?: '' | 'Immediate' | 'Delayed' | 'NORESULT';
  /** Seconds for each question, where it has none of its own. */
  readonly assessmentQuestiontime?: Id;
  readonly isTimeBaseAssessment?: boolean;
  /** From when a delayed result may be shown. */
  readonly resultDateAndTime?: string | null;
  /** What is timed: the whole attempt, every question alike, or each by its own time. */
  readonly TimeBaseAssessment?: '' | 'no' | 'fixed' | 'question level';
  readonly categoryGrouping?: boolean;
  readonly categories?: readonly QuizCategory[];
  readonly showCategory?: boolean;
  readonly showCategoryCutOff?: boolean;
  readonly showComplexity?: boolean;
  /** Percent-encoded markup with placeholders. */
  readonly instruction?: string;
}

export interface QuizQuestion {
  readonly id: Id;
  /** Markup. */
  readonly name?: string;
  /** 1 one answer, 2 several, 3 typed text, 5 and 6 written answers that a person marks; any other one is matching. */
  readonly questionTypeId: number;
  /** A picture, film or sound. */
  readonly questionimage?: string;
  readonly options: readonly QuizOption[];
  /** False keeps the order. */
  readonly shuffleOptions?: boolean;
  readonly score?: Id;
  readonly columnType?: string;
  readonly attachment?: string;
  /** Of a typed answer, in characters. */
  readonly Question_maxLength?: Id;
  readonly Question_minLength?: Id;
  /** In seconds. */
  readonly Question_time?: Id;
  readonly IsAllowDownload?: boolean;
  readonly Isvideoshow?: boolean;
  readonly IsVimeoShow?: boolean;
  readonly questionAttachName?: string;
  readonly categoryId?: Id;
  readonly complexityId?: Id;

  // The learner's part.
  readonly answered?: boolean;
  readonly reviewRequired?: boolean;
}

export interface QuizOption {
  readonly id: Id;
  readonly questionId?: Id;
  /** Markup. */
  readonly name?: string;
  readonly isAnswer?: boolean | null;
  readonly attachment?: string;
  /** A picture, film or sound. */
  readonly imgUrl?: string;
  /** The id of the chosen option, the typed text, or what was matched with this option. */
  readonly otherValue?: Id | readonly Matched[] | null;
  /** Side of a matching question: others are laid on the options of the left one. */
  readonly isLeft?: boolean;
  /** Texts that count as right when typed here, or the options that belong here. */
  readonly answerList?: readonly Id[] | null;
  readonly IsAllowDownload?: boolean;
  readonly Isvideoshow?: boolean;
  readonly IsVimeoShow?: boolean;
  readonly optionAttachName?: string;

  // The learner's part.
  readonly selected?: boolean;
  /** Characters of a typed answer. */
  readonly answerCurrentLength?: number;
}

export interface Matched {
  readonly selectedId: Id;
}

export interface QuizCategory {
  readonly id: Id;
  readonly name?: string;
  readonly sequence?: Id;
  readonly categoryOrComplexity?: string;
  /** Percentage that the category itself must reach; 0 for none. */
  readonly cutOff?: Id;
}

export interface AttemptHistoryEntry {
  readonly attemptId: number;
  readonly score: number;
  readonly Lock: boolean;
  readonly attempt: number;
  readonly status: string;
}

export interface QuizPager {
  /** Of the first question in view, from 0. */
  readonly index: number;
  /** Questions in view. */
  readonly size: number;
  readonly count: number;
}

/** An attempt in progress, as it is kept for later. */
export interface AssessmentUserActivity {
  readonly pager: QuizPager;
  readonly quiz: Quiz;
  /** What is left of `duration`, in the same unit. */
  readonly durationRemain: number;
  /** The browser that saved it, and a mark of its own for each state. */
  readonly browser?: string;
  readonly state?: string;
  /** Counts the states. Of two from one browser the later one wins, whatever its clock says. */
  readonly turn?: number;
  /** When the attempt began, in milliseconds: tells it from those before and after it. */
  readonly began?: number;
  /** What the learner has handed in. It leaves word for word until the server has it. */
  readonly submission?: AssessmentStatusRequest;
}

/** Tells the server where an attempt stands, or how it ended. */
export interface AssessmentStatusRequest {
  readonly answers: readonly AssessmentAnswer[];
  readonly assessmentId: number;
  readonly status: 'Under evaluation' | 'Completed';
  readonly score: number;
  readonly domainID: string;
  /** HH:MM:SS */
  readonly totalDuration: string;
  readonly outOfMark: number;
  readonly assessmenttype: 'subjective' | 'objective';
  /** "7|3#5," for 3 of 5 marks in category 7, one behind the other. */
  readonly categoryCutOff: string;
}

export interface AssessmentAnswer {
  readonly questionId: Id;
  readonly answered: true;
  /** Separated by commas. */
  readonly selectedOptionID: string;
  /** All options of the question where a person has to mark the quiz, or the server lacks the saved attempt. */
  readonly option: readonly QuizOption[];
}
