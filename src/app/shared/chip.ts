import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '../icon';

/** Where something stands: its colour and picture, and a translation key. */
export interface Standing {
  readonly state: string;
  readonly name: string;
}

@Component({
  selector: 'span[app-chip]',
  imports: [Icon, TranslatePipe],
  template: `<app-icon [name]="of().state" />{{ of().name | translate }}`,
  host: { class: 'chip', '[attr.data-status]': 'of().state' },
})
export class Chip {
  readonly of = input.required<Standing>();
}
