import { Component, inject, input, output } from '@angular/core';
import { MultilingualModule } from '../../../appservices/multilingual';
import { AppSessionObject } from '../../../appsessionobjects/appsessionobject';
import { Icon } from '../../../icon';
import type { Id } from '../../../learning/courses/course';
import type { LPRatingOption } from '../../../learning/path/learningpath';
import { ShownDay } from '../../../learning/shownday';
import { ItemStars } from '../../../learning/stars/itemstars';

/** What both screens of a path know of it as a whole. */
export interface WholePath {
  readonly ExpiryDate: string;
  readonly DueDateTime?: string;
  readonly Ref_FF_ID?: number;
  readonly Rating: number | null;
}

/** Beside the steps of a path: how far the learner is, its dates, feedback and stars. */
@Component({
  selector: 'aside[app-pathside]',
  imports: [Icon, ItemStars, MultilingualModule, ShownDay],
  host: { class: 'stack' },
  template: `
    <section class="sheet between between--start">
      <span
        class="ring"
        [attr.data-status]="percent() === 100 ? 'completed' : 'in-progress'"
        [style.--value]="percent()"
        [style.--size.px]="88"
        >{{ percent() }}%</span
      >
      <div>
        <h2>{{ heading() }}</h2>
        @let due = percent() === 100 ? '' : (path().DueDateTime | shownDay);
        @if (due; as day) {
          <p class="small soft">{{ 'DUEON' | translate: { date: day } }}</p>
        }
      </div>
    </section>
    @let expires = path().ExpiryDate | shownDay;
    @let form = isLpFeedack && +(path().Ref_FF_ID ?? 0);
    @let hasStars = percent() === 100 && options().length;
    @if (expires || form || hasStars) {
      <section class="sheet stack">
        @if (expires) {
          <p class="small soft">
            {{ (expiryFlag() ? 'PATHISOVER' : 'OPENUNTIL') | translate: { date: expires } }}
          </p>
        }
        @if (form) {
          <button class="btn" type="button" (click)="feedback.emit(form)">
            <app-icon name="talk" />{{ 'GIVEFEEDBACK' | translate }}
          </button>
        }
        @if (hasStars) {
          <div>
            <h3>{{ 'RATETHISPATH' | translate }}</h3>
            <app-itemstars
              [type]="ratingType()"
              [id]="id()"
              [given]="path().Rating"
              [options]="options()"
              (rated)="rated.emit()"
            />
          </div>
        }
      </section>
    }
  `,
})
export class PathSide {
  readonly id = input.required<Id>();
  readonly path = input.required<WholePath>();
  readonly percent = input.required<number>();
  readonly expiryFlag = input.required<boolean>();
  /** How many steps are done or left. */
  readonly heading = input.required<string>();
  /** The stars to choose from. */
  readonly options = input.required<readonly LPRatingOption[]>();
  readonly ratingType = input.required<string>();
  /** The learner wants to answer that form. */
  readonly feedback = output<number>();
  readonly rated = output();

  /** The organisation asks about paths. */
  protected readonly isLpFeedack = inject(AppSessionObject)
    .domainSetting('chkFeedBack')
    .some(({ SwitchValue }) => String(SwitchValue).trim().toUpperCase() === 'LEARNINGPATH');
}
