import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import * as ApiConstant from '../../../api/apiconstant';
import { AppBaseService } from '../../../appbase';
import { RegisterService } from '../../registerservice';
import type { PasswordChangeRequest } from '../../registration';

/** Request of a one-time password, and with `OTP` and `PlainOTP` its check. Field names as on the wire. */
export interface PasswordOtpRequest {
  readonly Ref_User_ID: 0;
  /** The name that the learner typed: user name or e-mail address. */
  readonly UserEmail: string;
  /** Of a learner who is signed in. */
  readonly UserCode: string;
  readonly Flag: 'ForgotPassword' | 'ChangePassword';
  /** Base64 of `PlainOTP`. */
  readonly OTP: string;
  readonly PlainOTP: string;
  readonly Ref_Domain_ID: string;
}

/** The server calls behind a new password. */
@Service()
export class PasswordService extends AppBaseService {
  private readonly _registerService = inject(RegisterService);
  private readonly api = this._baseServiceHelper._apiService;

  /** `otpRequestAnswer` judges the reply. */
  passwordRecovery(request: PasswordOtpRequest): Observable<unknown> {
    return this.api.post(ApiConstant.passwordmanagement.passwordRecovery, request);
  }

  /** `otpAnswer` judges the reply; it is always a digest. */
  validateOTP(request: PasswordOtpRequest): Observable<unknown> {
    return this.api.post(ApiConstant.passwordmanagement.validateOTP, request);
  }

  /** Ciphers the fields in the record that it is given. */
  changePassword(
    request: PasswordChangeRequest,
    key: string,
  ): Observable<{ readonly message: string } | null> {
    return this._registerService.changePassword(request, key);
  }

  /** Empty when the server knows none. */
  GetUserMobileNo(domainId: string, userCode: string): Observable<string> {
    return this.api.post(ApiConstant.passwordmanagement.GetUserMobileNo, {
      Ref_Domain_ID: domainId,
      User_Code: userCode,
    });
  }
}
