import { Component, inject, input, type OnInit, output, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { toBase64 } from '../../../../wire/base64';
import { AppBase } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { otpAnswer, otpRequestAnswer } from '../../otpanswer';
import { RegisterService } from '../../registerservice';
import type { B2BOtpRequest } from '../../registration';
import { inTime } from '../../../api/intime';
import { CodeForm } from '../codeform/codeform';
import { UNREACHABLE } from './refusal';

const NOT_SENT = {
  unknown: 'EMAILDOESNOTEXIST',
  'too many': 'MAXIMUMNUMBEROFOTPREQUEST',
  failed: UNREACHABLE,
};

/** Asks for the one-time password that follows an accepted password. */
@Component({
  selector: 'app-second-factor',
  host: { style: 'display: contents' },
  template: `
    <h1>{{ 'CHECKYOURMAIL' | translate }}</h1>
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
  private readonly _registerService = inject(RegisterService);
  private readonly _translate = inject(TranslateService);

  /** The address of the account whose password was accepted; the one-time password goes nowhere else. */
  readonly reservemail = input.required<string>();
  /** Translation key of the message when the account has no address to name. */
  readonly sentText = input.required<string>();
  readonly confirmed = output();

  protected readonly busy = signal<'sending' | 'checking' | undefined>(undefined);

  ngOnInit(): void {
    void this.sendotp();
  }

  protected async sendotp(): Promise<void> {
    this.busy.set('sending');
    const reply = await inTime(this._registerService.RequestOTP(this.request(''))).catch(() => '');
    this.busy.set(undefined);
    const alerts = this._base._alertService;
    const answer = otpRequestAnswer(reply);
    if (answer !== 'sent') return alerts.error(NOT_SENT[answer]);
    const address = this.reservemail();
    alerts.success(address ? this._translate.instant('OTPSENDTO') + address : this.sentText());
  }

  protected async ValidateTwofactorsAuhantication(typed: string): Promise<void> {
    this.busy.set('checking');
    const session = this._base._appSessionObject;
    const alerts = this._base._alertService;
    try {
      const reply = await inTime(this._registerService.ValidateOTP(this.request(typed)));
      const [mode] = await session.getDomainSetting('rbtAPIRequestMode');
      const secret = mode.SwitchValue === 'Advance' ? session.text(enAppSession.apiSecretKey) : undefined;
      const answer = otpAnswer(reply, typed, secret);
      if (answer === 'valid') return this.confirmed.emit();
      alerts.error(answer === 'expired' ? 'OTPEXPIRED' : 'OTPENTEREDISINVALID');
    } catch {
      alerts.error(UNREACHABLE);
    }
    this.busy.set(undefined);
  }

  protected cancelAuthantication(): void {
    void this._base._navigation.navigate(['/logout']);
  }

  private request(typed: string): B2BOtpRequest {
    return {
      Ref_Domain_ID: this._base.domainId,
      RequestedID: this.reservemail(),
      RequestedBy: 'USEREMAIL',
      OTP: typed && toBase64(typed),
      PlainOTP: typed,
      Flag: 'TWOFACTOR',
      Type: 'TWOFACTOR',
    };
  }
}
