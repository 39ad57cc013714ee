import { Component, DestroyRef, inject } from '@angular/core';
import { arrivalAddress } from '../../../pagescripts/arrival';
import { AdfsSignIn } from './adfssignin';
import { Arrival } from './arrival';

/** Where the organisation's ADFS server sends a browser back to. */
@Component({
  selector: 'app-auth-adfs-token',
  imports: [Arrival],
  template: `<app-arrival retries="never" [place]="place" [attempt]="signIn" />`,
})
export class AdfsReturn {
  private readonly adfs = inject(AdfsSignIn);
  readonly form = inject(DestroyRef);
  readonly place = { module: 'ADFS SSO', component: 'ADFSTOKEN.component', step: 'initialize' };
  protected readonly signIn = () => this.adfs.signIn(arrivalAddress(), this);
}
