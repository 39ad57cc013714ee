import { Component, output } from '@angular/core';
import { AppBaseComponent } from '../../appbase';
import type { Id } from '../courses/course';
import { AssessmentSharedDataService } from './assessmentshareddata';

/** Plays one assessment above the screen that embeds it. Most hosts need only `playQuiz`. */
@Component({
  selector: 'app-assessment-quizplayer',
  template: '',
  providers: [AssessmentSharedDataService],
})
export class AssessmentQuizPlayerComponent extends AppBaseComponent {
  /** The assessment, as a number or as the token of an address. Without one the route says it. */
  assessID?: Id;
  assessmentID?: Id;
  /** The course that the assessment belongs to. */
  courseID?: Id;
  type = 'blended';

  /** "finalclose" once the learner has closed the player, after a "close" when nothing was left to submit. */
  readonly onAssessFormSubmit = output<'close' | 'finalclose'>();

  /** Starts afresh with the assessment that is set. */
  loadAssessmentDataAndInitialize(): void {
    this.onAssessFormSubmit.emit('finalclose');
  }
}
