import { rowsOf } from '../../model/rowsof';

export interface FeedbackFormQuestion {
  readonly Ref_CQM_ID: number;
  /** "Objective" is answered from the list of options, everything else in own words. */
  readonly QuestionType: string;
  readonly Feedback_Question: string;
  /** Counts for own words; an option is always needed. */
  readonly IsMandatory?: boolean;
  readonly Feedback_CategoryName?: string;
  readonly CategoryViewOnFeedback?: boolean;
}

export interface FeedbackRatingOption {
  readonly Ref_FRT_ID: number;
  readonly FRating_DisplayValue: string;
}

export interface FeedbackFormRow {
  readonly FeedbackForm?: readonly FeedbackFormQuestion[];
  readonly FeedbackRating?: readonly FeedbackRatingOption[];
}

export interface FeedbackSubmission {
  readonly feedBackID: number;
  readonly managerFeedBackID: number;
  readonly domainID: number;
  readonly moduleID: number;
  readonly moduleType: string;
  /** Whom a manager's feedback is about. */
  readonly reporteeCode?: string;
  readonly ratingValue: string;
  readonly answerText: string;
  readonly feedbackComment: '';
}

/** A question as the form asks it. */
export interface AskedQuestion {
  readonly question: FeedbackFormQuestion;
  /** None for an answer in own words. */
  readonly options?: readonly FeedbackRatingOption[];
  readonly isNeeded: boolean;
  /** The name of a category that begins here. */
  readonly category?: string;
}

export function askedQuestions(reply: unknown): AskedQuestion[] {
  return rowsOf<FeedbackFormRow>(reply).flatMap(({ FeedbackForm, FeedbackRating = [] }) => {
    const questions = rowsOf<FeedbackFormQuestion>(FeedbackForm);
    return questions.map((question, at) => {
      const isObjective = question.QuestionType === 'Objective';
      const name = question.Feedback_CategoryName;
      const isNew = at === 0 || name !== questions[at - 1].Feedback_CategoryName;
      return {
        question,
        options: isObjective ? FeedbackRating : undefined,
        isNeeded: isObjective || !!question.IsMandatory,
        category: isNew && question.CategoryViewOnFeedback ? name : undefined,
      };
    });
  });
}

/**
 * The answers as the server reads them: "11#3#|12#5#|" for the options of two questions. It knows no escapes. Words that
 * nobody touched are sent as 0.
 */
export function encodedAnswers(
  questions: readonly AskedQuestion[],
  answers: readonly { readonly text: string; readonly isTouched: boolean }[],
): Pick<FeedbackSubmission, 'ratingValue' | 'answerText'> {
  const written = (isRating: boolean) =>
    questions
      .map(({ question, options }, at) => {
        const { text, isTouched } = answers[at];
        return !!options === isRating ? `${question.Ref_CQM_ID}#${isTouched ? text : 0}#|` : '';
      })
      .join('');
  return { ratingValue: written(true), answerText: written(false) };
}
