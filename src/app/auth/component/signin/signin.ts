import { Component, DestroyRef, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BackButton, Platform } from '../../../../device';
import { AppBaseComponent } from '../../../appbase';
import { Door } from '../door/door';
import { SignInForm } from './signinform';

/** The tenant's sign-in screen. */
@Component({
  selector: 'Auth-Component',
  imports: [Door, SignInForm],
  template: `<app-door><app-sign-in-form (drawn)="reveal()" /></app-door>`,
})
export class AuthComponent extends AppBaseComponent {
  constructor() {
    super();
    const translate = inject(TranslateService);
    const platform = inject(Platform);
    // Behind this screen there is nothing to go back to.
    const release = inject(BackButton).register(99, () => {
      if (confirm(translate.instant('Are you sure you want to exit?'))) platform.exitApp();
    });
    document.body.classList.add('Login_specific');
    inject(DestroyRef).onDestroy(() => {
      document.body.classList.remove('Login_specific');
      release();
    });
  }

  protected reveal(): void {
    this._base._commonService.showMainUI(true);
    this._base._loggingService.savePageSession('PG_B2B_USER_LOGIN');
  }
}
