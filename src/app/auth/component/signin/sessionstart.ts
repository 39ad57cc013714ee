import { type DestroyRef, inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { askAhead } from '../../../api/answered';
import { ApiService } from '../../../api/apiservice';
import { AppBase } from '../../../appbase';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { UserSessionService } from '../../../appservices/usersession';
import { ownCourses } from '../../../learning/courses/requests';
import type { CouponCodeRow, LoginResponse } from '../../../model/loginresponse';
import { AuthService } from '../../authservice';
import { FirstPage } from './firstpage';
import { type Refusal, UNREACHABLE } from './refusal';

export interface SignedIn {
  /** Of the form that has asked. */
  readonly form: DestroyRef;
  /** Signs the learner's later requests; "SSO" when the reply brings along what does. */
  readonly password: string;
  /** What the sign-in screen offers next time, if the learner wants that. */
  readonly userName?: string;
  readonly remember?: boolean;
  /** The company code, which counts from the first request on. */
  readonly coupon?: CouponCodeRow;
  /** How the reply's own key is written, where a way in knows that. */
  readonly hashType?: string;
  /** Leads on where a way in has a page of its own to open. Gives false when that did not open. */
  readonly onward?: () => Promise<boolean>;
  /** Names the way in in the event log, as a translation key. */
  readonly section?: string;
}

/** Where every way to sign in ends: the server's reply becomes a session, and the learner's first page opens. */
@Service()
export class SessionStart {
  private readonly _apiService = inject(ApiService);
  private readonly _authService = inject(AuthService);
  private readonly _base = inject(AppBase);
  private readonly _translate = inject(TranslateService);
  private readonly _userSession = inject(UserSessionService);
  private readonly firstPage = inject(FirstPage);

  /** Gives what is in the way. Whoever has cancelled or left the form meanwhile is not signed in. */
  async open(reply: LoginResponse, by: SignedIn): Promise<Refusal | undefined> {
    const { coupon, form, password, userName = '', remember = false, hashType, section } = by;
    if (form.destroyed) return undefined;
    // A link may bring somebody else than the learner who is signed in here.
    const before = this._base.session(enAppSession.UserCode);
    if (before && before !== reply.UserCode) this._base._encryptedStorage.clear('other learner');
    // Whoever comes back by a link may have been on another device meanwhile: the server has to hear of this one anew.
    this._base._encryptedStorage.remove(enAppSession.isDeviceInfoSet);
    // What brought the learner is used up.
    delete window.arrival;
    if (coupon) this._authService.setCoupanSession([coupon]);
    const onward = by.onward ?? (() => this.firstPage.open(reply));
    // The module list follows: nobody waits for it here.
    void this._authService.setUserSession(reply, password, remember, userName, hashType);
    await this._base._commonService.switchEnvoirement();
    this.askForCourses();
    this._base._alertService.success('login_success');
    this._base._loggingService.saveSession(true).catch(() => undefined);
    this._base._loggingService.initOneSignal();
    this.log(reply.Message, 'SUCCESS', section);
    if (!(await this._userSession.initUserSession())) await this._base._navigation.navigate(['/logout']);
    else if (!(await onward())) return { text: UNREACHABLE };
    return undefined;
  }

  /** Most learners start among their courses. */
  private askForCourses(): void {
    const modules = this._base._appSessionObject.domainSetting('chkModules');
    if (!modules.some(({ SwitchValue }) => SwitchValue === 'E-Learning')) return;
    const path = ownCourses(this._base.domainId);
    askAhead(path, this._apiService.get(path));
  }

  /** Notes in the server's event log how the attempt ended. */
  log(result: string, status: 'SUCCESS' | 'FAILED' = 'SUCCESS', section = 'SIGNIN'): void {
    const text = (key: string) => String(this._translate.instant(key));
    this._base._loggingService.setEventlog(
      text(section),
      text(section),
      text('SIGNINBUTTONCLICKED'),
      text('USERHASSIGNINGTOTHEAPP'),
      result,
      text(status),
    );
  }
}
