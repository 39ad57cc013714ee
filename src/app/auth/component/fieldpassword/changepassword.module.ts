import { Component } from '@angular/core';
import type { Routes } from '@angular/router';
import { BodyFrameComponent } from '../../../pages/layout/bodyframe';
import { openPasswordScreen } from '../forgotpasswordmodule/passwordscreen';
import { PasswordSteps } from './passwordsteps';

/** Changes the password of the learner who is signed in. */
@Component({
  selector: 'app-changepassword',
  imports: [PasswordSteps],
  template: `
    <section class="sheet stack" style="max-inline-size: 440px">
      <app-password-steps isSignedIn wayBack="/user/profile" />
    </section>
  `,
})
export class ChangePasswordComponent {
  constructor() {
    openPasswordScreen('/managepassword/changepassword');
  }
}

export const ChangePasswordModule: Routes = [
  {
    path: '',
    component: BodyFrameComponent,
    children: [
      { path: 'changepassword', component: ChangePasswordComponent },
      { path: '', pathMatch: 'full', redirectTo: 'changepassword' },
    ],
  },
];
