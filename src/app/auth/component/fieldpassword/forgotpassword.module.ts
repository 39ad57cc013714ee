import { Component, inject, signal } from '@angular/core';
import type { Routes } from '@angular/router';
import { CommonService } from '../../../common/common';
import { Door } from '../door/door';
import { MakerLine } from '../door/makerline';
import { PasswordSteps } from './passwordsteps';

/** The way to a new password for accounts that are known by their fields. */
@Component({
  selector: 'app-forgotpassword',
  imports: [Door, MakerLine, PasswordSteps],
  template: `
    <app-door [isForPassword]="true">
      @if (isReady()) {
        <app-password-steps wayBack="/login" />
        <app-maker-line />
      }
    </app-door>
  `,
})
export class ForgotPasswordComponent {
  protected readonly isReady = signal(false);

  constructor() {
    const common = inject(CommonService);
    void common.isAppInitialized().then(() => {
      this.isReady.set(true);
      common.showMainUI(true);
    });
  }
}

export const ForgotPasswordModule: Routes = [{ path: '', component: ForgotPasswordComponent }];
