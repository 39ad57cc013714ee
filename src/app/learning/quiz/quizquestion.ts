import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, model, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppBase } from '../../appbase';
import { documentUrl } from '../../common/addresses';
import { Icon } from '../../icon';
import type { Id } from '../courses/course';
import { charactersOf, lengthOf } from './answerlength';
import { kindOf, letterOf, withChoice, withText, withTick } from './answers';
import { nameOfCategory } from './preparation';
import { Matching } from './matching';
import type { QuizConfig, QuizOption, QuizQuestion } from './quiz';
import { QuizMedia } from './quizmedia';
import { RichAnswer } from './richanswer';

export interface Attachment {
  readonly address: string;
  readonly name: string;
}

/** One question with its answers. */
@Component({
  selector: 'app-quizquestion',
  imports: [Icon, NgTemplateOutlet, Matching, QuizMedia, RichAnswer, TranslatePipe],
  templateUrl: './quizquestion.html',
  host: { style: 'display: contents' },
})
export class QuizQuestionView {
  /** Answered here at once: the next answer builds on it, also before the page is drawn again. */
  readonly question = model.required<QuizQuestion>();
  readonly config = input.required<QuizConfig>();
  readonly isClosed = input(false);
  /** Several questions share the page: each has a mark of its own. */
  readonly hasMark = input(false);
  /** The answer is complete: where a quiz moves by itself, it does so now. */
  readonly decided = output();
  readonly marked = output();
  readonly opened = output<Attachment>();

  private readonly protocol = inject(AppBase).domainProtoCol;
  protected readonly kind = computed(() => kindOf(this.question()));
  protected readonly category = computed(
    // Where questions stand in categories, the tabs say it.
    () =>
      this.config().showCategory &&
      !this.config().categoryGrouping &&
      this.nameOf(this.question().categoryId, 'Category'),
  );
  protected readonly complexity = computed(
    () => this.config().showComplexity && this.nameOf(this.question().complexityId, 'Complexity'),
  );
  protected readonly hasPictures = computed(() => this.question().options.some(({ imgUrl }) => imgUrl));
  protected readonly letterOf = letterOf;
  protected readonly lengthOf = lengthOf;
  protected readonly textOf = ({ otherValue }: QuizOption) => String(otherValue ?? '').trim();
  private isBrowsing = false;

  /** With the arrow keys the learner only looks through the answers. */
  protected note(key: string): void {
    this.isBrowsing = key.startsWith('Arrow');
  }

  protected confirm({ selected }: QuizOption): void {
    if (selected) this.decided.emit();
  }

  protected choose(id: Id): void {
    this.question.set(withChoice(this.question(), id));
    if (!this.isBrowsing) this.decided.emit();
  }

  protected tick(id: Id, isTicked: boolean): void {
    this.question.set(withTick(this.question(), id, isTicked));
  }

  protected write(id: Id, text: string, count = charactersOf(text)): void {
    this.question.set(withText(this.question(), id, text, count));
  }

  protected attachmentOf(path: string, name = ''): Attachment {
    return { address: documentUrl(path, this.protocol), name };
  }

  private nameOf(id: unknown, kind: 'Category' | 'Complexity'): string {
    return nameOfCategory(this.config(), id, kind);
  }
}
