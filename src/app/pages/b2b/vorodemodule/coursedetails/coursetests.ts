import {
  Component,
  computed,
  inject,
  input,
  output,
  signal,
  viewChild,
  ViewContainerRef,
} from '@angular/core';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { Icon } from '../../../../icon';
import type { Id, VorodeCourse } from '../../../../learning/courses/course';
import {
  isCourseDone,
  isPostAssessmentDone,
  isPreAssessmentDone,
} from '../../../../learning/courses/coursestatus';
import { CourseGuests } from '../../../../learning/extras/guests';

/** The tests before and after a course. They are taken here, where a player for them is at hand. */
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

  private readonly quizPlayer = inject(CourseGuests, { optional: true })?.quizPlayer;
  private readonly place = viewChild.required('player', { read: ViewContainerRef });
  protected readonly showQuizPlayer = signal(false);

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

  protected canTake({ id, isLocked }: { readonly id?: Id; readonly isLocked: boolean }): boolean {
    return !!this.quizPlayer && !!id && !isLocked;
  }

  protected async launchAssessment(assessmentId: Id): Promise<void> {
    if (!this.quizPlayer || this.showQuizPlayer()) return;
    this.showQuizPlayer.set(true);
    const player = this.place().createComponent(await this.quizPlayer());
    Object.assign(player.instance, { assessmentID: assessmentId, courseID: this.course().id });
    player.instance.onAssessFormSubmit.subscribe(() => {
      player.destroy();
      this.showQuizPlayer.set(false);
      this.taken.emit();
    });
    player.changeDetectorRef.detectChanges();
    player.instance.loadAssessmentDataAndInitialize();
  }
}

const isLocked = (availability: string | undefined) => availability?.toLowerCase() === 'locked';
