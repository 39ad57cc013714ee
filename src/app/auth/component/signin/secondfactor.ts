import { Component, DestroyRef, inject, input, type OnInit, output, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BackButton } from '../../../../device';
import { AppBase } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { OneTimePasswords, type OtpPurpose } from '../../onetimepasswords';
import { CodeForm } from '../codeform/codeform';
import { UNREACHABLE } from './refusal';

const NOT_SENT = {
  unknown: 'EMAILDOESNOTEXIST',
  'too many': 'MAXIMUMNUMBEROFOTPREQUEST',
  failed: UNREACHABLE,
};
const NOT_TAKEN = {
  expired: 'OTPEXPIRED',
  'too many': 'MAXIMUM_OTP_ATTEMPT',
  invalid: 'OTPENTEREDISINVALID',
  failed: UNREACHABLE,
};

/** Asks for the one-time password that follows an accepted password. */
@Component({
  selector: 'app-second-factor',
  host: { style: 'display: contents' },
  template: `
    <h1>{{ (reservemail() ? 'CHECKYOURMAIL' : 'ONETIMEPASSWORD') | translate }}</h1>
    <app-code-form
      [busy]="busy()"
      (typed)="ValidateTwofactorsAuhantication($event)"
      (resent)="sendotp()"
      (cancelled)="cancelAuthantication()"
    />
  `,
  imports: [CodeForm, MultilingualModule],
})
export class SecondFactor implements OnInit {
  private readonly _base = inject(AppBase);
  private readonly _translate = inject(TranslateService);
  private readonly oneTimePasswords = inject(OneTimePasswords);

  /** The address of the account whose password was accepted; the one-time password goes nowhere else. */
  readonly reservemail = input.required<string>();
  /** Names the account that has a mobile number only. */
  readonly userCode = input.required<string>();
  /** Translation key of the message when the account has no address to name. */
  readonly sentText = input.required<string>();
  readonly confirmed = output();

  protected readonly busy = signal<'sending' | 'checking' | undefined>(undefined);
  private isCancelled = false;

  constructor() {
    // Before the sign-in screen's own, which closes the app.
    inject(DestroyRef).onDestroy(inject(BackButton).register(100, () => this.cancelAuthantication()));
  }

  ngOnInit(): void {
    void this.sendotp();
  }

  protected async sendotp(): Promise<void> {
    if (this.busy()) return;
    this.busy.set('sending');
    const answer = await this.oneTimePasswords.request(this.purpose());
    this.busy.set(undefined);
    const alerts = this._base._alertService;
    if (answer !== 'sent') return alerts.error(NOT_SENT[answer]);
    const address = this.reservemail();
    alerts.success(address ? this._translate.instant('OTPSENDTO') + address : this.sentText());
  }

  protected async ValidateTwofactorsAuhantication(typed: string): Promise<void> {
    if (this.busy()) return;
    this.busy.set('checking');
    const answer = await this.oneTimePasswords.check(this.purpose(), typed);
    if (this.isCancelled) return;
    if (answer === 'valid') return this.confirmed.emit();
    this._base._alertService.error(NOT_TAKEN[answer]);
    this.busy.set(undefined);
  }

  protected cancelAuthantication(): void {
    this.isCancelled = true;
    void this._base._navigation.navigate(['/logout']);
  }

  private purpose(): OtpPurpose {
    const address = this.reservemail();
    return {
      RequestedID: address || this.userCode(),
      RequestedBy: address ? 'USEREMAIL' : 'USERCODE',
      Flag: 'TWOFACTOR',
      Type: 'TWOFACTOR',
    };
  }
}
