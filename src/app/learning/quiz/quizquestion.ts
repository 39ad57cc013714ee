import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '../../icon';
import type { Id } from '../courses/course';
import { kindOf, letterOf, withChoice, withText, withTick } from './answers';
import { nameOfCategory } from './preparation';
import type { QuizConfig, QuizOption, QuizQuestion } from './quiz';
import { QuizMedia } from './quizmedia';

export type Attached = Pick<QuizQuestion, 'attachment'> & { readonly name: string };

/** One question with its answers. */
@Component({
  selector: 'app-quizquestion',
  imports: [Icon, QuizMedia, TranslatePipe],
  templateUrl: './quizquestion.html',
  host: { style: 'display: contents' },
})
export class QuizQuestionView {
  readonly question = input.required<QuizQuestion>();
  readonly config = input.required<QuizConfig>();
  readonly isClosed = input(false);
  /** Several questions share the page: each has a mark of its own. */
  readonly hasMark = input(false);
  readonly changed = output<QuizQuestion>();
  /** The answer is complete: where a quiz moves by itself, it does so now. */
  readonly decided = output();
  readonly marked = output();
  readonly opened = output<Attached>();

  protected readonly kind = computed(() => kindOf(this.question()));
  protected readonly category = computed(
    () => this.config().showCategory && this.nameOf(this.question().categoryId, 'Category'),
  );
  protected readonly complexity = computed(
    () => this.config().showComplexity && this.nameOf(this.question().complexityId, 'Complexity'),
  );
  protected readonly letterOf = letterOf;
  /** With the arrow keys the learner only looks through the answers. */
  protected isBrowsing = false;

  protected choose(id: Id): void {
    this.changed.emit(withChoice(this.question(), id));
    if (!this.isBrowsing) this.decided.emit();
  }

  protected tick(id: Id, isTicked: boolean): void {
    this.changed.emit(withTick(this.question(), id, isTicked));
  }

  protected write(id: Id, text: string, count = text.replace(/\s/g, '').length): void {
    this.changed.emit(withText(this.question(), id, text, count));
  }

  protected open(holder: QuizQuestion | QuizOption, name?: string): void {
    this.opened.emit({ attachment: holder.attachment, name: name ?? '' });
  }

  private nameOf(id: unknown, kind: 'Category' | 'Complexity'): string {
    return nameOfCategory(this.config(), id, kind);
  }
}
