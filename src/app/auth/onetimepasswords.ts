/*
 * Asks the server to send a one-time password, or to check a typed one, and reduces the reply to a
 * few words for the sign-in screen. Both methods join the purpose with the current domain, send
 * the record through `RegisterService` and leave the judging to the functions of `otpanswer`. A
 * call that fails ends as 'failed'.
 */
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { toBase64 } from '../../wire/base64';
import { AppBase } from '../appbase';
import { enAppSession } from '../appsessionobjects/enappsession';
import { type OtpCheckReply, otpAnswer, otpRequestAnswer } from './otpanswer';
import { RegisterService } from './registerservice';
import type { B2BOtpRequest } from './registration';

/** Whom a one-time password is for, and what for. */
export type OtpPurpose = Pick<B2BOtpRequest, 'RequestedID' | 'RequestedBy' | 'Flag' | 'Type'>;

/** One-time passwords of the sign-in screen. Neither operation rejects. */
@Service()
export class OneTimePasswords {
  private readonly _base = inject(AppBase);
  private readonly _registerService = inject(RegisterService);

  async request(purpose: OtpPurpose): Promise<ReturnType<typeof otpRequestAnswer>> {
    const request = { Ref_Domain_ID: this._base.domainId, ...purpose, OTP: '', PlainOTP: '' };
    // The caught failure goes through the same lookup as a reply.
    return otpRequestAnswer(await firstValueFrom(this._registerService.RequestOTP(request)).catch(() => ''));
  }

  async check(purpose: OtpPurpose, PlainOTP: string): Promise<OtpCheckReply | 'failed'> {
    // Taken before the first await, so that setting and secret come from one session object.
    const session = this._base._appSessionObject;
    const request = { Ref_Domain_ID: this._base.domainId, ...purpose, OTP: toBase64(PlainOTP), PlainOTP };
    try {
      const reply = await firstValueFrom(this._registerService.ValidateOTP(request));
      // Only 'Advance' makes `otpAnswer` expect a digest.
      const isAdvanced = (await session.settingValue('rbtAPIRequestMode')) === 'Advance';
      return otpAnswer(reply, PlainOTP, isAdvanced ? session.text(enAppSession.apiSecretKey) : undefined);
    } catch {
      return 'failed';
    }
  }
}
