/*
 * Turns the requests of the sign-in screen into server calls: a path from `ApiConstant`, with
 * either a posted record or a query from `queryOf`. The methods hand on the observable without
 * catching anything, so a caller deals with failures itself, as `OneTimePasswords` does. The lists
 * for the sign-up form all go through `masters`.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import * as ApiConstant from '../api/apiconstant';
import { queryOf } from '../api/queryof';
import { AppBaseService } from '../appbase';
import type {
  B2BOtpRequest,
  B2BRegistrationRequest,
  MailConfirmationRequest,
  MasterList,
  PasswordChangeRequest,
} from './registration';

/** The server calls of sign-up, one-time passwords and passwords on the sign-in screen. */
@Service()
export class RegisterService extends AppBaseService {
  private readonly api = this._baseServiceHelper._apiService;

  /**
   * `otpRequestAnswer` sorts the reply by its text, whatever its case.
   */
  RequestOTP(request: B2BOtpRequest): Observable<string> {
    return this.api.post(ApiConstant.b2bRegister.requestotp, request);
  }

  /** `otpAnswer` judges the reply. */
  ValidateOTP(request: B2BOtpRequest): Observable<unknown> {
    return this.api.post(ApiConstant.b2bRegister.validateotp, request);
  }

  /** "VALIDATE" or "RESENDOTP". */
  validateB2BRegisterationOTP(domainId: string, user: string, flag: string): Observable<string> {
    // The keys go out as written, and the domain's key is spelled differently here than in
    // `runInitialConfiguration`.
    const query = queryOf({ Ref_domain_Id: domainId, User_Email: user, Flag: flag });
    return this.api.get(ApiConstant.b2bRegister.validateb2bregistrationotp + query);
  }

  /** The message, "|" and the identifier of the new user. */
  registeruser(registration: B2BRegistrationRequest): Observable<string> {
    return this.api.post(ApiConstant.b2bRegister.register, registration);
  }

  /** Ciphers the fields in the record that it is given. */
  changePassword(request: PasswordChangeRequest, key: string): Observable<{ readonly message: string }> {
    // `String` would make the text "undefined" of a missing value, which is why code and address
    // are tested before they are ciphered.
    const ciphered = (text: unknown) =>
      this._baseServiceHelper._encryptedStorage.clientServerEncrypt(String(text), key);
    // The caller's record changes at the call itself, not on subscription. A second call with the
    // same record would cipher the ciphered text again, so each attempt needs a fresh one.
    request.OldPassword = ciphered(request.OldPassword);
    request.NewPassword = ciphered(request.NewPassword);
    if (request.UserCode) request.UserCode = ciphered(request.UserCode);
    if (request.userEmail) request.userEmail = ciphered(request.userEmail);
    return this.api.post(ApiConstant.passwordmanagement.changePassword, request);
  }

  /** "SEND" when the mail is on its way. */
  confirmationmail(request: MailConfirmationRequest): Observable<string> {
    return this.api.post(ApiConstant.b2bRegister.confirmationmail, request);
  }

  bindCountry(domainId: string, masterName: string): Observable<MasterList> {
    return this.masters(domainId, masterName);
  }

  bindLocation(domainId: string, masterName: string): Observable<MasterList> {
    return this.masters(domainId, masterName);
  }

  bindOccupation(domainId: string, masterName: string): Observable<MasterList> {
    return this.masters(domainId, masterName);
  }

  /**
   * Unlike the three lists above, this one needs the identifier of the entry that it depends on.
   */
  bindState(domainId: string, masterName: string, parentId: string | number): Observable<MasterList> {
    return this.masters(domainId, masterName, parentId);
  }

  bindCity(domainId: string, masterName: string, parentId: string | number): Observable<MasterList> {
    return this.masters(domainId, masterName, parentId);
  }

  /** Sets up what a new user finds at the first sign-in. */
  runInitialConfiguration(domainId: string, userId: string): Observable<unknown> {
    const query = queryOf({ Ref_Domain_ID: domainId, Ref_User_ID: userId });
    return this.api.get(ApiConstant.b2cRegister.runInitialConfiguration + query);
  }

  /**
   * Sends -1 when the caller names no parent, as for countries, locations and occupations.
   */
  private masters(domainId: string, name: string, parentId: string | number = -1): Observable<MasterList> {
    // `PerentID` is spelled as in `MasterDataEntry`; another spelling here would change what the
    // server receives.
    const query = queryOf({ DomainID: domainId, MasterName: name, PerentID: parentId });
    return this.api.get(ApiConstant.b2cRegister.location + query);
  }
}
