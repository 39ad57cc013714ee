import {
  afterNextRender,
  Component,
  type ElementRef,
  inject,
  input,
  type OnInit,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { toBase64 } from '../../../../wire/base64';
import { AppBase } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { otpAnswer } from '../../otpanswer';
import { RegisterService } from '../../registerservice';
import type { B2BOtpRequest } from '../../registration';
import { inTime } from '../../../api/intime';
import { UNREACHABLE } from './refusal';

const NOT_SENT: Readonly<Record<string, string>> = {
  'Email ID / UserName Does Not Exist.': 'EMAILDOESNOTEXIST',
  'Maximum number for OTP request has been exceed. Please try after 15 minutes.': 'MAXIMUMNUMBEROFOTPREQUEST',
};
const SENT = ['OTP send to registered mail id.', 'OTP send to registered email id.'];

/** Asks for the one-time password that follows an accepted password. */
@Component({
  selector: 'app-second-factor',
  templateUrl: './secondfactor.html',
  imports: [MultilingualModule],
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
  protected readonly submitted = signal(false);
  protected readonly PlainOTP = signal('');

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    // The button that led here is gone, and the keyboard's focus with it.
    afterNextRender(() => this.field().nativeElement.focus());
  }

  ngOnInit(): void {
    void this.sendotp();
  }

  protected async sendotp(): Promise<void> {
    if (this.busy()) return;
    this.busy.set('sending');
    const reply = await inTime(this._registerService.RequestOTP(this.request(''))).catch(() => '');
    this.busy.set(undefined);
    const alerts = this._base._alertService;
    if (!SENT.includes(reply)) return alerts.error(NOT_SENT[reply] ?? UNREACHABLE, true);
    const address = this.reservemail();
    alerts.success(address ? this._translate.instant('OTPSENDTO') + address : this.sentText(), true);
  }

  protected async ValidateTwofactorsAuhantication(): Promise<void> {
    this.submitted.set(true);
    const typed = this.PlainOTP().trim();
    if (this.busy() || !typed) return;
    this.busy.set('checking');
    const session = this._base._appSessionObject;
    const alerts = this._base._alertService;
    try {
      const reply = await inTime(this._registerService.ValidateOTP(this.request(typed)));
      const [mode] = await session.getDomainSetting('rbtAPIRequestMode');
      const secret = mode.SwitchValue === 'Advance' ? session.text(enAppSession.apiSecretKey) : undefined;
      const answer = otpAnswer(reply, typed, secret);
      if (answer === 'valid') return this.confirmed.emit();
      alerts.error(answer === 'expired' ? 'OTPEXPIRED' : 'OTPENTEREDISINVALID', true);
    } catch {
      alerts.error(UNREACHABLE, true);
    }
    this.busy.set(undefined);
  }

  protected cancelAuthantication(): void {
    void this._base._navigation.navigate(['/logout']);
  }

  private request(typed: string): B2BOtpRequest {
    return {
      Ref_Domain_ID: this._base._appSessionObject.text(enAppSession.domainID),
      RequestedID: this.reservemail(),
      RequestedBy: 'USEREMAIL',
      OTP: typed && toBase64(typed),
      PlainOTP: typed,
      Flag: 'TWOFACTOR',
      Type: 'TWOFACTOR',
    };
  }
}
