import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { Icon } from '../../../../icon';
import type { CourseState } from '../../../../learning/courses/coursestatus';
import { StripWays } from '../../../../shared/stripways';
import { Thumb } from '../../../../shared/thumb';
import { PathActivity } from '../pathactivity';
import { isDue, type PathNode } from './pathtree';

/** The path as a journey: a word of welcome until the first step is done, then its stages in a row. */
@Component({
  selector: 'app-stagemap',
  imports: [Icon, MultilingualModule, StripWays, Thumb],
  template: `
    @if (introScreenNo() && showScreen() === 'intro') {
      <section class="sheet stack" [id]="'introScn' + introScreenNo()">
        <h2>{{ (introScreenNo() === 1 ? 'JOURNEYWELCOME' : 'JOURNEYHOW') | translate }}</h2>
        <p class="read">
          {{ (introScreenNo() === 1 ? 'JOURNEYWELCOMETEXT' : 'JOURNEYHOWTEXT') | translate }}
        </p>
        <button class="btn btn--main" type="button" (click)="showIntroScn()">{{ 'NEXT' | translate }}</button>
      </section>
    } @else {
      <ol #strip class="strip" id="worldmap" [attr.aria-label]="'STAGES' | translate">
        @for (node of nodes(); track node.step.StepNo; let at = $index) {
          @let tile = view()(node);
          <li
            class="tile"
            [id]="'step' + (at + 1)"
            [attr.aria-current]="at === flag() ? 'step' : null"
            [attr.data-status]="tile.status"
          >
            <app-thumb [pattern]="(at % 6) + 1" [path]="pictureOf(node)" />
            <div class="tile__body">
              <button
                class="tile__name"
                type="button"
                [disabled]="!!tile.reason"
                (click)="$event.detail < 2 && chosen.emit(node)"
              >
                <bdi>{{ node.step.ModuleName }}</bdi>
              </button>
              <span class="meta">
                @if (at === flag()) {
                  <span><app-icon name="flag" />{{ 'YOUAREHERE' | translate }}</span>
                } @else if (tile.status === 'completed') {
                  <span><app-icon name="tick" />{{ 'COMPLETED' | translate }}</span>
                } @else if (tile.reason) {
                  <span>{{ tile.reason | translate }}</span>
                }
              </span>
            </div>
          </li>
        }
      </ol>
      <div class="between">
        <p class="small soft" id="overallProgress">
          {{ 'JOURNEYPROGRESS' | translate: { percent: percent() } }}
        </p>
        <app-stripways [strip]="strip" />
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      margin-block: var(--space-4);
    }
    #overallProgress {
      margin-block-start: var(--space-2);
    }
    .btn {
      justify-self: start;
    }
    .tile__name {
      padding: 0;
      border: 0;
      background: none;
      font-weight: 600;
      text-align: start;
    }
    [aria-current] {
      border-color: var(--brand);
    }
  `,
})
export class StageMap {
  private readonly activity = inject(PathActivity);
  readonly nodes = input.required<readonly PathNode[]>();
  readonly percent = input.required<number>();
  /** Shows a step as the list does. */
  readonly view =
    input.required<(node: PathNode) => { readonly reason: string; readonly status: CourseState }>();
  readonly chosen = output<PathNode>();

  /** Part 1 or 2 of the welcome; 0 once it was read. */
  protected readonly introScreenNo = signal(1);
  protected readonly showScreen = computed(() => (this.nodes()[0]?.isStepCompleted ? 'lp' : 'intro'));
  /** Where the learner stands. */
  protected readonly flag = computed(() => {
    const at = this.percent() < 100 ? this.nodes().findIndex(isDue) : -1;
    return at < 0 ? this.nodes().length - 1 : at;
  });

  private readonly strip = viewChild<ElementRef<HTMLElement>>('strip');

  constructor() {
    afterRenderEffect(() => {
      const strip = this.strip()?.nativeElement;
      const stage = strip?.children[this.flag()];
      if (!strip || !stage) return;
      const side = getComputedStyle(strip).direction === 'rtl' ? 'right' : 'left';
      const left = stage.getBoundingClientRect()[side] - strip.getBoundingClientRect()[side];
      // A relative step would snap to the stage behind this one.
      strip.scrollTo({ left: strip.scrollLeft + left, behavior: 'instant' });
    });
  }

  protected showIntroScn(): void {
    this.activity.record('Show LP');
    this.introScreenNo.update((part) => (part === 1 ? 2 : 0));
  }

  protected pictureOf({ step, isBegun, isStepCompleted }: PathNode): string | undefined {
    const { StepNotStartedImage, StepInProgressImage, StepCompletedImage, ThumbnailUrl } = step;
    return (
      (!isBegun ? StepNotStartedImage : isStepCompleted ? StepCompletedImage : StepInProgressImage) ||
      ThumbnailUrl
    );
  }
}
