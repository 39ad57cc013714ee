import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '../environments/environment';
import { Windows } from '../device';
import { AppBase } from './appbase';

/** Names the maker of the platform. On the web the name leads to their pages. */
@Component({
  selector: 'app-maker',
  imports: [TranslatePipe],
  template: `
    {{ 'POWEREDBY' | translate }}
    <a [attr.href]="url" (click)="openURL($event)">
      <img src="assets/app/media/img/ambrelinfo.svg" alt="" width="16" height="16" />
      <strong>{{ 'AMBREL' | translate }}</strong> {{ 'INFO' | translate }}
    </a>
  `,
  styles: `
    a {
      color: inherit;
    }

    img {
      margin-inline-end: var(--space-1);
      vertical-align: middle;
    }
  `,
})
export class Maker {
  private readonly windows = inject(Windows);
  /** A link without an address is only text. */
  protected readonly url = inject(AppBase)._commonService.isMobile() ? null : environment.makerUrl;

  protected openURL(event: Event): void {
    event.preventDefault();
    if (this.url) this.windows.openSystemBrowser(this.url);
  }
}
