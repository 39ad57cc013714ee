import { NgTemplateOutlet } from '@angular/common';
import { Component, input, output, type TemplateRef } from '@angular/core';
import { MultilingualModule } from '../appservices/multilingual';
import { Icon } from '../icon';
import { Chip, type Standing } from '../shared/chip';
import { Thumb } from '../shared/thumb';

/** What the head says of a course or assessment. */
export interface HeadView {
  readonly pattern: number;
  readonly chip: Standing | undefined;
  /** For the organisation's style sheet. */
  readonly themeClass: string;
  readonly hasCertificate: boolean;
  /** The certificate can be had. */
  readonly isDone: boolean;
  /** Names are translation keys. */
  readonly facts: readonly { readonly name: string; readonly value: string }[];
}

/**
 * The first sheet of a course or assessment: picture, name, state, the way in and what is known. A `.meta` line inside
 * stands below the name, all else below the buttons.
 */
@Component({
  selector: 'article[app-itemhead]',
  imports: [Chip, Icon, MultilingualModule, NgTemplateOutlet, Thumb],
  templateUrl: './itemhead.html',
  host: { class: 'sheet sheet--flush', '[class]': 'view().themeClass' },
  styles: `
    .actions:empty {
      display: none;
    }
  `,
})
export class ItemHead {
  readonly view = input.required<HeadView>();
  readonly name = input.required<string>();
  readonly picture = input<string>();
  /** The main button. Phones have it at the bottom of the page. */
  readonly wayIn = input.required<TemplateRef<unknown>>();
  /** Translation key of what still has to be done for the certificate; empty where it is too late for that. */
  readonly certificateNote = input.required<string>();
  readonly certificate = output();
}
