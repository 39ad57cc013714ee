import type { OutputRef, Type } from '@angular/core';

/** Plays the test before or after a course. It emits when the learner has handed it in or leaves it. */
export interface QuizPlayer {
  assessmentID: string | number;
  courseID: string | number;
  readonly onAssessFormSubmit: OutputRef<unknown>;
  loadAssessmentDataAndInitialize(): void;
}

/** Shows the next points that the learner has earned. `points` is 1 when there were some. */
export interface PointsPopup {
  readonly points: number;
  readonly onClosePoints: OutputRef<'close'>;
  showPointsAnimation(): void;
}

export interface BadgePopup {
  readonly onCloseBadge: OutputRef<'close'>;
  showBadgeAnimation(): void;
}

/**
 * What other features show inside the pages of courses, loaded on first use. An optional dependency, and each of its
 * parts is optional too: what is not there is not offered.
 */
export abstract class CourseGuests {
  readonly quizPlayer?: () => Promise<Type<QuizPlayer>>;
  readonly pointsPopup?: () => Promise<Type<PointsPopup>>;
  readonly badgePopup?: () => Promise<Type<BadgePopup>>;
  /** The feedback and stars that are still due. It opens and closes by itself. */
  readonly feedbackList?: () => Promise<Type<unknown>>;
}
