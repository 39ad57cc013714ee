import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import * as ApiConstant from '../api/apiconstant';
import { queryOf } from '../api/queryof';
import { AppBaseService } from '../appbase';
import type {
  FieldValueLoginResponse,
  LoginProcessRequest,
  MasterList,
  OtpRequest,
  ResendPasswordRequest,
  UserAddModifyRequest,
  UserFieldCheckRequest,
  UserFieldCheckRow,
} from './registration';
import type { RegistrationFieldConfig } from './registrationfields';

/** The server calls of the forms that the tenant composes, and of the password pages. */
@Service()
export class SignupService extends AppBaseService {
  private readonly api = this._baseServiceHelper._apiService;

  getRegistrationFields(domainId: string): Observable<RegistrationFieldConfig[]> {
    return this.api.get(
      ApiConstant.b2bRegister.getUserRegistrationFieldsConfig + queryOf({ DomainID: domainId }),
    );
  }

  masterManagement(domainId: string, name: string, parentId: string | number = -1): Observable<MasterList> {
    const query = queryOf({ DomainID: domainId, MasterName: name, PerentID: parentId });
    return this.api.get(ApiConstant.b2cRegister.location + query);
  }

  /** "USERADDED", "USERMODIFIED" or "EMAILEXISTS" when the user's record is in place. */
  postFormDataForAddAndModify(request: UserAddModifyRequest): Observable<string> {
    return this.api.post(ApiConstant.addmodifyuser.addmodifyuser, request);
  }

  sendOTPOnMail(request: OtpRequest): Observable<string> {
    return this.api.post(ApiConstant.passwordmanagement.passwordRecovery, request);
  }

  /** No rows when nobody holds the value. */
  checkUserFieldValue(request: UserFieldCheckRequest): Observable<UserFieldCheckRow[]> {
    return this.api.post(ApiConstant.addModifyUserFields.CheckUserFieldValue, request);
  }

  /** `otpAnswer` judges the reply; it is always a digest. */
  validateOTP(request: OtpRequest): Observable<unknown> {
    return this.api.post(ApiConstant.passwordmanagement.validateOTP, request);
  }

  /** Anything but an empty reply means that the mail is on its way. */
  resendPassword(request: ResendPasswordRequest): Observable<unknown> {
    return this.api.post(ApiConstant.addmodifyuser.requestPassword, request);
  }

  loginProcess(request: LoginProcessRequest): Observable<FieldValueLoginResponse> {
    return this.api.post(ApiConstant.addmodifyuser.loginProcess, request);
  }

  managePassword(request: unknown): Observable<unknown> {
    return this.api.post(ApiConstant.addmodifyuser.managePassword, request);
  }

  triggerPassword(event: unknown, domainId: string, isValuesEncrypted: boolean): Observable<unknown> {
    const query = queryOf({ domainID: domainId, isValuesEncrypted: String(isValuesEncrypted) });
    return this.api.post(ApiConstant.Communication.EventTrigger + query, event);
  }
}
