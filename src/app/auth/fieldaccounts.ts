import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { toBase64 } from '../../wire/base64';
import { AppBase } from '../appbase';
import { enAppSession } from '../appsessionobjects/enappsession';
import { type OtpCheckReply, otpAnswer, otpRequestAnswer } from './otpanswer';
import type { OtpRequest, UserFieldCheckRow } from './registration';
import type { RegistrationFieldConfig } from './registrationfields';
import { SignupService } from './signupservice';

/** A field by which the server knows an account, and what it holds. */
export interface AccountField {
  readonly UserFieldCode: string;
  readonly UserFieldValue: string;
}

/** Accounts of tenants that compose their registration: they are known by what their fields hold. */
@Service()
export class FieldAccounts {
  private readonly _base = inject(AppBase);
  private readonly _signupService = inject(SignupService);
  private asked?: { readonly domainId: string; readonly rows: Promise<readonly RegistrationFieldConfig[]> };

  /** The tenant's fields. Without an answer it rejects, and asks again the next time. */
  async fields(): Promise<readonly RegistrationFieldConfig[]> {
    const domainId = await this._base._commonService.isAppInitialized();
    if (this.asked?.domainId !== domainId)
      this.asked = { domainId, rows: firstValueFrom(this._signupService.getRegistrationFields(domainId)) };
    return this.asked.rows.catch((failure: unknown) => {
      this.asked = undefined;
      throw failure;
    });
  }

  /** The server's code of a field, which the tenant may write with blanks: "Email ID". */
  async codeOf(name: 'EmailID' | 'MobileNumber' | 'Password'): Promise<string> {
    const field = (await this.fields()).find((one) => one.UserMasterAndFieldName.replace(/\s/g, '') === name);
    return field?.Ref_UserMaster_Or_Field_ID ?? '';
  }

  /** Who holds the value in the field, or in one of several fields whose codes end in ",". */
  async holders({ UserFieldCode, UserFieldValue }: AccountField): Promise<readonly UserFieldCheckRow[]> {
    const request = {
      DomainID: this._base.domainId,
      UserFieldCode,
      UserFieldValue,
      IsLoginField: true,
    } as const;
    return (await firstValueFrom(this._signupService.checkUserFieldValue(request))) ?? [];
  }

  /** Never rejects. */
  async sendCode(
    field: AccountField,
    Flag: OtpRequest['Flag'],
  ): Promise<ReturnType<typeof otpRequestAnswer>> {
    const request = this._signupService.sendOTPOnMail({ ...this.otp(field), Flag });
    return otpRequestAnswer(await firstValueFrom(request).catch(() => ''));
  }

  /** Never rejects. The pages for passwords name the account once more, in `UserEmai`. */
  async checkCode(field: AccountField, PlainOTP: string, UserEmai = ''): Promise<OtpCheckReply | 'failed'> {
    const request = this._signupService.validateOTP({
      ...this.otp(field),
      Flag: 'Login',
      OTP: toBase64(PlainOTP),
      PlainOTP,
      RequestedID: 'USEREMAIL',
      RequestedBy: '',
      UserEmai,
    });
    try {
      return otpAnswer(
        await firstValueFrom(request),
        PlainOTP,
        this._base.session(enAppSession.apiSecretKey),
      );
    } catch {
      return 'failed';
    }
  }

  private otp(field: AccountField) {
    return {
      ...field,
      OTP: '',
      PlainOTP: '',
      Ref_Domain_ID: this._base.domainId,
      Ref_User_ID: '',
      UserCode: '',
      UserEmai: '',
    } as const;
  }
}

/** A mobile number needs its country code: without it, nobody could tell it from others. */
export const lacksCountryCode = (typed: string): boolean =>
  typed.length > 8 && !typed.includes('+') && typed.trim() !== '' && Number.isFinite(Number(typed));
