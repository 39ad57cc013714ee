import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '../../icon';
import { answerIn, isCorrect, isEssay } from './answers';
import { sameId } from '../courses/course';
import type { Quiz } from './quiz';
import { hasReport, scoreOf } from './scoring';

const LOOKS = {
  passed: { status: 'completed', icon: 'tick', heading: 'ASSESSMENTPASSED', text: '' },
  failed: { status: 'failed', icon: 'close', heading: 'ASSESSMENTFAILED', text: '' },
  review: { status: 'in-progress', icon: 'eye', heading: 'RESULTUNDERREVIEW', text: 'RESULTFOLLOWS' },
  withheld: { status: 'not-started', icon: 'tick', heading: 'ANSWERSARRIVED', text: 'NORESULTSHOWN' },
} as const;

/** How an attempt ended, as far as the learner may know. */
@Component({
  selector: 'app-quizresult',
  imports: [Icon, TranslatePipe],
  templateUrl: './quizresult.html',
  host: { class: 'quiz__page' },
})
export class QuizResult {
  readonly quiz = input.required<Quiz>();
  protected readonly score = computed(() => scoreOf(this.quiz()));
  protected readonly look = computed(() => LOOKS[this.score().outcome]);
  protected readonly isTold = computed(() => ['passed', 'failed'].includes(this.score().outcome));
  protected readonly passMark = computed(() => Number(this.quiz().config.passingScore) || 0);
  protected readonly feedback = computed(() => {
    const { assessmentPassFeedBack, assessmentFailFeedBack } = this.quiz().config;
    const { outcome } = this.score();
    return { passed: assessmentPassFeedBack, failed: assessmentFailFeedBack, review: '', withheld: '' }[
      outcome
    ];
  });
  protected readonly categories = computed(() =>
    this.score().categories.map((category) => ({
      ...category,
      ...this.quiz().config.categories?.find(({ id }) => sameId(id, category.categoryId)),
      isReached: category.assessmentStatus === 'Completed',
    })),
  );
  protected readonly report = computed(() =>
    hasReport(this.quiz(), this.score())
      ? this.quiz().questions.map((question) => ({
          question,
          isCorrect: !isEssay(question) && !!question.answered && isCorrect(question),
          own: answerIn(question, 'own'),
          right: answerIn(question, 'right'),
        }))
      : [],
  );
}
