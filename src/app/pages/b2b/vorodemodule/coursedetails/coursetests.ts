import { Component, computed, input, output, signal, viewChild, ViewContainerRef } from '@angular/core';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { Icon } from '../../../../icon';
import type { Id, VorodeCourse } from '../../../../learning/courses/course';
import { isPostAssessmentDone, isPreAssessmentDone } from '../../../../learning/courses/coursestatus';
import { playQuiz } from '../../../../learning/quiz/playquiz';

/** The tests before and after a course. They are taken here. */
@Component({
  selector: 'app-coursetests',
  imports: [Icon, MultilingualModule],
  templateUrl: './coursetests.html',
  host: { style: 'display: contents' },
})
export class CourseTests {
  readonly course = input.required<VorodeCourse>();
  /** A test was handed in or left. */
  readonly taken = output();

  private readonly place = viewChild.required('player', { read: ViewContainerRef });
  readonly isPlaying = signal(false);

  protected readonly tests = computed(() => {
    const course = this.course();
    return [
      {
        id: course.Pre_Assestment_ID,
        name: course.PreAssessmentName,
        when: 'BEFORETHECOURSE',
        isDone: isPreAssessmentDone(course),
        lock: lockOf(course.PreAssess_Availibility, course.PreAssessmentNoOfAttempts),
        score: course.Pre_ScoreDisplay_Text,
        passMark: 0,
      },
      {
        id: course.Post_Assestment_ID,
        name: course.PostAssessmentName,
        when: 'AFTERTHECOURSE',
        isDone: isPostAssessmentDone(course),
        lock: lockOf(course.PostAssess_Availibility, course.PostAssessmentNoOfAttempts),
        score: course.Post_ScoreDisplay_Text,
        passMark: Number(course.PostAssessmentPassingScore) || 0,
      },
    ].filter(({ name }) => name);
  });

  protected async launchAssessment(assessmentID: Id): Promise<void> {
    if (this.isPlaying()) return;
    this.isPlaying.set(true);
    try {
      await playQuiz(this.place(), { assessmentID, courseID: this.course().id });
    } finally {
      this.isPlaying.set(false);
      this.taken.emit();
    }
  }
}

/** Translation key of why it cannot be taken now; empty when it can. After an attempt only the organisation opens it again. */
function lockOf(availability: string | undefined, attempts: Id | undefined): string {
  if (availability?.toLowerCase() !== 'locked') return '';
  return Number(attempts) ? 'ASSESSMENTISLOCKED' : 'TESTOPENSLATER';
}
