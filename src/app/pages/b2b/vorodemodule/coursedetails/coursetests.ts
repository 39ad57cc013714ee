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
import { NetworkWatch } from '../../../../common/networkwatch';
import { Icon } from '../../../../icon';
import type { Id, VorodeCourse } from '../../../../learning/courses/course';
import {
  isCourseDone,
  isPostAssessmentDone,
  isPreAssessmentDone,
} from '../../../../learning/courses/coursestatus';
import { comparable, isAwaited } from '../../../../learning/path/pathsteps';
import { LateSubmissions } from '../../../../learning/quiz/latesubmissions';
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
  private readonly network = inject(NetworkWatch);
  private readonly submissions = inject(LateSubmissions);
  readonly isPlaying = signal(false);

  protected readonly tests = computed(() => {
    const course = this.course();
    this.isPlaying(); // she may have handed it in without a connection
    return [
      viewOfTest({
        id: course.Pre_Assestment_ID,
        name: course.PreAssessmentName,
        when: 'BEFORETHECOURSE',
        isDone: isPreAssessmentDone(course),
        status: this.statusOf(course.Pre_Assestment_ID, course.PreAssessmentstatus),
        lock:
          this.waitOf(course.Pre_Assestment_ID) ||
          lockOf(course.PreAssess_Availibility, course.PreAssessmentNoOfAttempts),
        scoreName: course.Pre_ScoreDisplay_Text,
        score: course.PreAssessmentyourhighscore,
        passMark: 0,
      }),
      viewOfTest({
        id: course.Post_Assestment_ID,
        name: course.PostAssessmentName,
        when: 'AFTERTHECOURSE',
        isDone: isPostAssessmentDone(course),
        status: this.statusOf(course.Post_Assestment_ID, course.PostAssessmentStatus),
        lock:
          this.waitOf(course.Post_Assestment_ID) ||
          lockOf(course.PostAssess_Availibility, course.PostAssessmentNoOfAttempts, isCourseDone(course)),
        scoreName: course.Post_ScoreDisplay_Text,
        score: course.PostAssessmentYourHighScore,
        passMark: Number(course.PostAssessmentPassingScore) || 0,
      }),
    ].filter(({ name }) => name);
  });

  /** What waits here, the server does not know yet. */
  private statusOf(id: Id = '', status?: string): string {
    return comparable(this.submissions.isWaiting(id) ? 'Not Declared' : status);
  }

  /** Translation key of what its next attempt waits for; empty for nothing. */
  private waitOf(id: Id = ''): string {
    return this.network.isOffline() && this.submissions.isWaiting(id) ? 'PROGRESSWAITS' : '';
  }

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

/**
 * Translation key of why it cannot be taken now; empty when it can. After an attempt only the organisation opens it
 * again. The end of the course opens the test after it, though a phone that is off line has the lock from before.
 */
function lockOf(availability: string | undefined, attempts: Id | undefined, isOpened = false): string {
  const state = availability?.toLowerCase();
  if (state === 'expired') return 'ASSESSMENTHASEXPIRED';
  if (state !== 'locked') return '';
  if (Number(attempts)) return 'ASSESSMENTISLOCKED';
  return isOpened ? '' : 'TESTOPENSLATER';
}

interface CourseTest {
  readonly id?: Id;
  readonly name?: string;
  /** A translation key, as `lock`. */
  readonly when: string;
  readonly isDone: boolean;
  /** As `comparable` gives it. */
  readonly status: string;
  readonly lock: string;
  /** Which attempt the score is of, in the server's words. */
  readonly scoreName?: string;
  readonly score?: Id;
  readonly passMark: number;
}

function viewOfTest(test: CourseTest) {
  const { isDone, lock, passMark, score, status, when } = test;
  const result = resultOf(test);
  const isOpen = !isDone && !isAwaited(status);
  return {
    ...test,
    state: isDone ? 'completed' : status === 'FAILED' ? 'failed' : result && 'in-progress',
    /** What there is to say, as translation keys. */
    texts: [
      isDone || !lock ? when : '',
      result,
      isOpen && passMark ? 'PASSMARK' : '',
      isDone ? '' : lock,
    ].filter(Boolean),
    hasScore: (isDone || status === 'FAILED') && /\d/.test(String(score)),
    action: result ? 'TAKETESTAGAIN' : 'TAKETEST',
  };
}

/** What became of it, as a translation key; empty before the first attempt has ended. */
function resultOf({ isDone, status }: CourseTest): string {
  if (isDone) return 'TESTPASSED';
  if (status === 'FAILED') return 'TESTNOTPASSED';
  return isAwaited(status) ? status : '';
}
