import type { Routes } from '@angular/router';
import { AuthForgotPassComponent } from './forgotpass';

/** The way to a new password for learners who cannot sign in. */
export const ForgotPassword: Routes = [{ path: '', component: AuthForgotPassComponent }];
