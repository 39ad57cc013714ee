import { Component, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { AppBaseComponent } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { Door } from '../door/door';

/** Tells a learner who needs a new password how to get one. */
@Component({
  selector: 'app-new-password',
  imports: [Door, MultilingualModule, RouterLink],
  template: `
    <app-door>
      <h1>{{ 'NEWPASSWORDNEEDED' | translate }}</h1>
      <p>{{ 'NEWPASSWORDHOWTO' | translate }}</p>
      @if (contact()) {
        <p>{{ contact() }}</p>
      }
      @if (policy()) {
        <p class="soft">{{ 'PASSWORDRULE' | translate }} {{ policy() }}</p>
      }
      <a class="btn btn--big" routerLink="/login" [queryParams]="{ q: 'redirect' }">
        {{ 'BACKTOSIGNIN' | translate }}
      </a>
    </app-door>
  `,
})
export class NewPasswordPage extends AppBaseComponent {
  protected readonly contact = signal('');
  protected readonly policy = signal('');

  constructor() {
    super();
    void this.load();
  }

  private async load(): Promise<void> {
    const { _appSessionObject, _commonService } = this._base;
    await _commonService.isAppInitialized();
    this.contact.set(await _appSessionObject.settingValue('txtTopRightText'));
    this.policy.set(await _appSessionObject.settingValue('txtPasswordPolicy'));
    _commonService.showMainUI(true);
  }
}
