import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MultiTenancy } from '../appservices/multitenancy';
import { CommonService } from '../common/common';

/** Shows the start while the first screens are being built. */
@Component({
  imports: [TranslatePipe],
  template: `<main class="page">
    <h1>{{ 'Please Wait' | translate }}</h1>
    <p>{{ tenant.domainID }}</p>
    <button class="btn btn--main">B</button>
  </main>`,
})
export class TestPage {
  protected readonly tenant = inject(MultiTenancy);
  constructor() {
    inject(CommonService).showMainUI(true);
  }
}
