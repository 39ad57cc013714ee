import { Component, DestroyRef, inject, viewChild, ViewContainerRef } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BackButton, Platform } from '../../../../device';
import { environment } from '../../../../environments/environment';
import { AppBaseComponent } from '../../../appbase';
import { Door } from '../door/door';
import { SignInForm } from './signinform';
import { loadPart } from '../../../appservices/parts';

/** The tenant's sign-in screen. */
@Component({
  selector: 'Auth-Component',
  imports: [Door, SignInForm],
  template: `<app-door><app-sign-in-form (drawn)="reveal()" /><ng-container #choice /></app-door>`,
})
export class AuthComponent extends AppBaseComponent {
  private readonly choice = viewChild.required('choice', { read: ViewContainerRef });
  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    super();
    const translate = inject(TranslateService);
    const platform = inject(Platform);
    // Behind this screen there is nothing to go back to.
    const release = inject(BackButton).register(99, () => {
      if (confirm(translate.instant('Are you sure you want to exit?'))) platform.exitApp();
    });
    document.body.classList.add('Login_specific');
    this.destroyRef.onDestroy(() => {
      document.body.classList.remove('Login_specific');
      release();
    });
  }

  protected reveal(): void {
    this._base._commonService.showMainUI(true);
    this._base._loggingService.savePageSession('PG_B2B_USER_LOGIN');
    void this.offerOrganisations();
  }

  private async offerOrganisations(): Promise<void> {
    const { _appSessionObject: session, _commonService } = this._base;
    const isShared = _commonService.isMobile() && !environment.singleDomain;
    if (!isShared && (await session.settingValue('rbtIsDomainDropdown')) !== 'Yes') return;
    const { DomainChoice } = await loadPart(() => import('../organisation/domainchoice'));
    if (!this.destroyRef.destroyed) this.choice().createComponent(DomainChoice);
  }
}
