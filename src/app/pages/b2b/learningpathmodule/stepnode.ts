import { Component, computed, inject, input, Service, signal } from '@angular/core';
import { AppBase } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { Icon } from '../../../icon';
import type { CourseState } from '../../../learning/courses/coursestatus';

const FILES: Readonly<Record<CourseState, string>> = {
  'not-started': 'notStarted',
  'in-progress': 'inprogress',
  completed: 'completed',
};

/** What the organisation's theme shows for the state of a step, as far as it has pictures for that. */
@Service({ autoProvided: false })
export class StepPictures {
  private readonly loaded = signal<Partial<Record<CourseState, string>>>({});
  readonly of = this.loaded.asReadonly();

  constructor() {
    const folder = `./assets/${inject(AppBase).domainId}/media/img`;
    for (const [state, name] of Object.entries(FILES)) {
      const picture = new Image();
      picture.onload = () => this.loaded.update((old) => ({ ...old, [state]: picture.src }));
      picture.src = `${folder}/learningpath_${name}.svg`;
    }
  }
}

/** Where a step stands, on the line that leads through a path. */
@Component({
  selector: 'span[app-stepnode]',
  imports: [Icon, MultilingualModule],
  template: `
    @if (picture(); as picture) {
      <img alt="" [src]="picture" />
    } @else if (state() === 'completed') {
      <app-icon name="tick" />
    } @else {
      {{ number() }}
    }
    @if (state() === 'completed') {
      <span class="only-read">{{ 'DONE' | translate }}</span>
    }
  `,
  styles: `
    img {
      position: absolute;
      inset: -3px;
      inline-size: calc(100% + 6px);
      border-radius: 50%;
      background: var(--surface);
    }
  `,
  host: { class: 'step__node' },
})
export class StepNode {
  readonly state = input.required<CourseState>();
  readonly number = input.required<number>();
  private readonly pictures = inject(StepPictures);
  protected readonly picture = computed(() => this.pictures.of()[this.state()]);
}
