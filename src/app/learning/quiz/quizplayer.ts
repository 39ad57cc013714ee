import { Component, inject, output, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { AppBaseComponent } from '../../appbase';
import type { Id } from '../courses/course';
import { AssessmentSharedDataService } from './assessmentshareddata';
import { DialogService } from './dialogservice';
import { type PlayedAssessment, QuizScreen } from './quizscreen';

/** Plays one assessment above the screen that embeds it. Most hosts need only `playQuiz`. */
@Component({
  selector: 'app-assessment-quizplayer',
  imports: [QuizScreen],
  template: `
    @for (played of playing(); track played) {
      <app-quizscreen [played]="played" (left)="onAssessFormSubmit.emit($event)" />
    }
  `,
  providers: [AssessmentSharedDataService, DialogService],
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

  protected readonly _dialogService = inject(DialogService);
  private readonly route = inject(ActivatedRoute);
  protected readonly playing = signal<readonly PlayedAssessment[]>([]);

  /** Starts afresh with the assessment that is set. */
  loadAssessmentDataAndInitialize(): void {
    const { paramMap } = this.route.snapshot;
    const inAddress = this.idOf(paramMap.get('assessmentID') ?? paramMap.get('assessID'));
    const assessmentID = this.idOf(this.assessmentID) ?? this.idOf(this.assessID) ?? inAddress;
    const courseID = this.idOf(this.courseID ?? paramMap.get('courseID'));
    const signature = paramMap.get('crunch') ?? '';
    this.playing.set([{ assessmentID: assessmentID ?? '', courseID, type: this.type, signature }]);
  }

  /** The number, also when it comes as a token. */
  private idOf(id: Id | null | undefined): number | undefined {
    if (id === null || id === undefined || id === '') return undefined;
    return Number(id) || Number(this._base._encryptedStorage.decrypt(String(id))) || undefined;
  }
}
