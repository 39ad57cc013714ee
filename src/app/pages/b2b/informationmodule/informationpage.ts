import { Component, inject, signal, ViewEncapsulation } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppBaseComponent } from '../../../appbase';
import { PageCodes } from '../../../appservices/logging/pagecodes';
import { addressOfScreen, openScreen } from '../../../appservices/openscreen';
import { ListState } from '../../../shared/liststate/liststate';

/** Address -> heading, setting that holds the text, and name in the server's reports. */
export const INFORMATION_PAGES = {
  aboutus: { heading: 'ABOUTUS', setting: 'tfAboutUs', page: PageCodes.PG_B2B_USER_ABOUTUS },
  disclaimer: { heading: 'DISCLAIMER', setting: 'tfDisclaimer', page: PageCodes.PG_B2B_USER_DISCLAIMER },
  securityprivacy: { heading: 'SECURITYANDPRIVACY', setting: 'tfPrivacyPolicy', page: undefined },
  termsandconditions: {
    heading: 'TERMSANDCONDITIONS',
    setting: 'tfTermsandconditions',
    page: PageCodes.PG_B2B_USER_TERMSANDCONDTIONS,
  },
} as const;

/** A text of the organisation's own. */
@Component({
  selector: 'app-information-page',
  imports: [ListState, TranslatePipe],
  template: `
    <div class="page__head">
      <h1>{{ way.heading | translate }}</h1>
    </div>
    @if (text(); as html) {
      <section class="sheet"><div class="read letter" dir="auto" [innerHTML]="html"></div></section>
    } @else if (text() === '') {
      <app-liststate kind="empty" heading="NORECORDFOUND" />
    }
  `,
  // The text has no styles of its own.
  encapsulation: ViewEncapsulation.None,
  styles: `
    .letter :is(h1, h2, h3, p, ul, ol):not(:first-child) {
      margin-block-start: var(--space-4);
    }
    .letter :is(h1, h2, h3) + :is(p, ul, ol):not(:first-child) {
      margin-block-start: var(--space-2);
    }
    .letter :is(ul, ol) {
      display: grid;
      gap: var(--space-2);
      padding-inline-start: var(--space-5);
    }
    .letter ul {
      list-style: disc;
    }
    .letter ol {
      list-style: decimal;
    }
  `,
  host: { style: 'display: contents' },
})
export class InformationPage extends AppBaseComponent {
  private readonly path = addressOfScreen(inject(ActivatedRoute)).slice(1);
  protected readonly way = INFORMATION_PAGES[this.path as keyof typeof INFORMATION_PAGES];
  /** Undefined until the organisation's settings are there. */
  protected readonly text = signal<string | undefined>(undefined);

  constructor() {
    super();
    const { heading, page } = this.way;
    openScreen({
      page,
      trail: () => [
        { label: heading, address: `/${this.path}`, title: heading, module: this.path, isRoot: true },
      ],
    });
    void this.load();
  }

  private async load(): Promise<void> {
    await this._base._commonService.isAppInitialized();
    this.text.set(await this._base._appSessionObject.settingValue(this.way.setting));
  }
}
