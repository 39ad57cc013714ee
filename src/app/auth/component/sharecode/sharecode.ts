import { Component, inject } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { AppBase } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { Door } from '../door/door';

/** Time for a phone's app to read the address of the page that it shows. */
const READING_MS = 1000;

/**
 * Where LinkedIn, Microsoft and Zoom send the learner back to. It hands their answer to the page that opened this
 * window, and that page closes it. Who reads the text has lost that page.
 */
@Component({
  selector: 'app-share-code',
  imports: [Door, MultilingualModule, RouterLink],
  template: `
    <app-door>
      <h1>{{ 'BACKTOSIGNIN' | translate }}</h1>
      <p>{{ 'BACKTOSIGNINHOWTO' | translate }}</p>
      <a class="btn btn--big btn--wide" routerLink="/login">{{ 'GOTOLOGIN' | translate }}</a>
    </app-door>
  `,
})
export class ShareCode {
  constructor() {
    const common = inject(AppBase)._commonService;
    const router = inject(Router);
    answerOpener();
    setTimeout(() => {
      common.showMainUI(true);
      void router.navigateByUrl('/approot/sharecode', { replaceUrl: true });
    }, READING_MS);
  }
}

function answerOpener(): void {
  const values = new URLSearchParams(location.search || location.hash.slice(1));
  const value = (name: string) => values.get(name) ?? '';
  // The router has rewritten what stands behind the "#": a "+" there is one, and no blank.
  const code = value('error') ? '' : value('code').replaceAll(' ', '+');
  try {
    const opener = window.opener as Window | null;
    opener?.oAuthResponse?.(code, value('error'), value('error_description'), value('state'));
  } catch {
    // The page that opened this window has gone to another site.
  }
}
