import { Component, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { Thumb } from '../../shared/thumb';
import type { Id, VorodeTopic } from '../courses/course';

/** The turn of each topic since the page began: all screens give it the same picture. */
const turns = new Map<Id, number>();

/** Topics as tiles, each a link. */
@Component({
  selector: 'app-topictiles',
  imports: [RouterLink, Thumb, TranslatePipe],
  template: `
    <ul class="tiles tiles--rows">
      @for (topic of topics(); track topic.Topic_ID) {
        <li [class]="'tile ' + colours[$index % colours.length]">
          <app-thumb [pattern]="patternOf(topic)" [path]="topic.Topic_image" />
          <div class="tile__body">
            <h3>
              <a
                class="tile__name"
                queryParamsHandling="preserve"
                [routerLink]="wayTo()(topic)"
                (click)="opened.emit(topic)"
                ><bdi>{{ topic.Topic_Name || ('TOPICWITHOUTNAME' | translate) }}</bdi></a
              >
            </h3>
            <div class="tile__text" dir="auto" [innerHTML]="topic.Topic_Description"></div>
          </div>
        </li>
      }
    </ul>
  `,
  host: { style: 'display: contents' },
})
export class TopicTiles<T extends VorodeTopic> {
  readonly topics = input.required<readonly T[]>();
  /** The link's parts, seen from the open screen. */
  readonly wayTo = input.required<(topic: T) => readonly string[]>();
  /** The learner follows a link. */
  readonly opened = output<T>();

  /** For the organisation's style sheet. */
  protected readonly colours = ['bg_one', 'bg_two', 'bg_three', 'bg_four', 'bg_five', 'bg_six'];

  /** Topics take the pictures in turn, so that neighbours differ, and keep them when the list is filtered or sorted. */
  protected patternOf({ Topic_ID }: T): number {
    const turn = turns.get(Topic_ID) ?? turns.size;
    turns.set(Topic_ID, turn);
    return (turn % 6) + 1;
  }
}
