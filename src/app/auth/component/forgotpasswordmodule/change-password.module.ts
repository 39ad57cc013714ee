import { Component } from '@angular/core';
import type { Routes } from '@angular/router';
import { BodyFrameComponent } from '../../../pages/layout/bodyframe';
import { AuthForgotPassComponent } from './forgotpass';
import { openPasswordScreen } from './passwordscreen';

/** The same way to a new password for a learner who is signed in. */
@Component({
  imports: [AuthForgotPassComponent],
  template: `
    <section class="sheet stack" style="max-inline-size: 440px">
      <app-auth-forgot-pass-component isSignedIn />
    </section>
  `,
})
export class ChangePasswordScreen {
  constructor() {
    openPasswordScreen('/passwordmanagement/changepassword');
  }
}

export const ChangePasswordModule: Routes = [
  {
    path: '',
    component: BodyFrameComponent,
    children: [
      { path: 'changepassword', component: ChangePasswordScreen },
      { path: '', pathMatch: 'full', redirectTo: 'changepassword' },
    ],
  },
];
