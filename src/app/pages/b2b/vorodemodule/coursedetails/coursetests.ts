import { Component, computed, input, output, signal, viewChild, ViewContainerRef } from '@angular/core';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { Icon } from '../../../../icon';
import type { Id, VorodeCourse } from '../../../../learning/courses/course';
import {
  isCourseDone,
  isPostAssessmentDone,
  isPreAssessmentDone,
} from '../../../../learning/courses/coursestatus';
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
        isLocked: isLocked(course.PreAssess_Availibility),
        score: course.Pre_ScoreDisplay_Text,
        passMark: 0,
      },
      {
        id: course.Post_Assestment_ID,
        name: course.PostAssessmentName,
        when: 'AFTERTHECOURSE',
        isDone: isPostAssessmentDone(course),
        isLocked: isLocked(course.PostAssess_Availibility) && !isCourseDone(course),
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

const isLocked = (availability: string | undefined) => availability?.toLowerCase() === 'locked';
