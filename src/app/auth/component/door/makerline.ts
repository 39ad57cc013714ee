import { Component, inject, signal } from '@angular/core';
import { AppBase } from '../../../appbase';
import { Maker } from '../../../maker';

/** Names the platform's maker below a form, where the tenant wants that. */
@Component({
  selector: 'app-maker-line',
  host: { style: 'display: contents' },
  imports: [Maker],
  template: `
    @if (isPoweredByAmbrelInfo()) {
      <p class="small soft wide"><app-maker /></p>
    }
  `,
})
export class MakerLine {
  protected readonly isPoweredByAmbrelInfo = signal(false);

  constructor() {
    const { _appSessionObject: session, _commonService } = inject(AppBase);
    void _commonService.isAppInitialized().then(() => {
      const [credit] = session.domainSetting('rbtPoweredByAmbrelInfo');
      this.isPoweredByAmbrelInfo.set(credit.SwitchValue.toLowerCase() !== 'no');
    });
  }
}
