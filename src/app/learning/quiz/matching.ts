import { CdkDrag, CdkDropList, CdkDropListGroup } from '@angular/cdk/drag-drop';
import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  input,
  model,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { Icon } from '../../icon';
import { type Id, sameId } from '../courses/course';
import { matchesOf, optionsOfSide, textOf, withMatch, withoutMatch } from './answers';
import type { QuizOption, QuizQuestion } from './quiz';
import { QuizMedia } from './quizmedia';

/** A counterpart that the learner has taken up, and the place where it lay. */
interface Taken {
  readonly id: Id;
  readonly from?: Id;
}

/**
 * Brings things together with their counterparts: by dragging, or by choosing a counterpart and then its place, which
 * works with a finger and with the keyboard too.
 */
@Component({
  selector: 'app-matching',
  imports: [CdkDrag, CdkDropList, CdkDropListGroup, Icon, QuizMedia, TranslatePipe],
  templateUrl: './matching.html',
  styleUrl: './matching.css',
})
export class Matching {
  readonly question = model.required<QuizQuestion>();
  readonly isClosed = input(false);

  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);
  private readonly pool = viewChild.required<ElementRef<HTMLElement>>('pool');
  protected readonly textOf = textOf;
  protected readonly taken = signal<Taken | undefined>(undefined);
  /** Said to those who don't see what moved. */
  protected readonly news = signal('');
  protected readonly counterparts = computed(() => optionsOfSide(this.question().options, false));
  protected readonly places = computed(() =>
    optionsOfSide(this.question().options, true).map((option) => ({
      option,
      matched: matchesOf(option).flatMap(
        ({ selectedId }) => this.counterparts().find(({ id }) => sameId(id, selectedId)) ?? [],
      ),
    })),
  );
  protected readonly used = computed(() => this.places().flatMap(({ matched }) => matched));

  protected take(id: Id, from?: Id): void {
    const taken = this.taken();
    this.taken.set(taken && sameId(taken.id, id) && taken.from === from ? undefined : { id, from });
  }

  protected isTaken(id: Id, from?: Id): boolean {
    const taken = this.taken();
    return !!taken && sameId(taken.id, id) && taken.from === from;
  }

  protected put(place: QuizOption, taken = this.taken()): void {
    if (!taken) return;
    this.taken.set(undefined);
    this.question.set(withMatch(this.question(), place.id, taken.id, taken.from));
    this.tell('MATCHED', taken.id, place);
  }

  protected remove(place: QuizOption, id: Id): void {
    this.taken.set(undefined);
    this.question.set(withoutMatch(this.question(), place.id, id));
    this.tell('UNMATCHED', id, place);
  }

  /** To the others, from which it was taken. */
  protected putBack({ id, from }: Taken): void {
    const place = this.places().find(({ option }) => option.id === from);
    if (place) this.remove(place.option, id);
  }

  /** The pressed button may be gone: whoever uses the keyboard goes on with the next answer. */
  protected goOn(): void {
    const { nativeElement: pool } = this.pool();
    const next = () =>
      pool.querySelector<HTMLElement>('button:not([data-used])') ?? pool.querySelector('button');
    afterNextRender(() => next()?.focus(), { injector: this.injector });
  }

  private tell(key: string, id: Id, place: QuizOption): void {
    const what = textOf(this.counterparts().find((option) => sameId(option.id, id)));
    this.news.set(this.translate.instant(key, { what, place: textOf(place) }) as string);
  }
}
