import { Component, inject, resource, signal } from '@angular/core';
import { form } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppBaseComponent } from '../../../appbase';
import { PageCodes } from '../../../appservices/logging/pagecodes';
import { MultiLingualService } from '../../../appservices/multilingual';
import { openScreen, stillShown } from '../../../appservices/openscreen';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { Fingerprint } from '../../../common/fingerprint';
import { Icon } from '../../../icon';
import { AlertComponent } from '../../../messages/alert';
import type { LanguageDetail } from '../../../model/domain';
import { rowsOf } from '../../../model/rowsof';
import { SignalField } from '../../../shared/field/signalfield';
import { DATE_FORMATS, profileOf, withoutNA } from './profile';
import { ProfilePicture } from './profilepicture';
import { ProfileService, type TimeZoneDetail } from './profileservice';

/** Spelt as the server spells it. */
const SAVED = 'USER DEATILS UPDATE SUCCESSFULLY';

/** What the organisation knows of the learner, and what the learner may choose. */
@Component({
  selector: 'app-user-profile',
  imports: [AlertComponent, Icon, ProfilePicture, SignalField, TranslatePipe],
  templateUrl: './userprofile.html',
  styleUrl: './userprofile.css',
})
export class UserProfileComponent extends AppBaseComponent {
  private readonly _ProfileService = inject(ProfileService);
  private readonly _multiLingual = inject(MultiLingualService);
  private readonly fingerprint = inject(Fingerprint);

  /** As it was last saved. */
  private profile = profileOf(this._base._appSessionObject);
  protected readonly fullName = [this.profile.FirstName, this.profile.MiddleName, this.profile.LastName]
    .map(withoutNA)
    .join(' ');
  protected readonly sections = sectionsOf(this.profile);

  protected readonly languageData = rowsOf<LanguageDetail>(this._base.session(enAppSession.languageMaster));
  protected readonly dateFormats = DATE_FORMATS.map((name, index) => ({ id: String(index + 1), name }));
  protected readonly timeZoneData = resource({ loader: () => this.loadTimeZones(), defaultValue: [] });
  protected readonly choice = form(
    signal({
      TimeZoneID: this.profile.TimeZoneID,
      DateFormateID: String(this.profile.DateFormateID),
      Language: this.profile.Language,
    }),
    { submission: { action: () => this.submit() } },
  );
  private readonly isStillShown = stillShown();

  /** Where the password is changed. Organisations of the older interface have a page of their own. */
  private readonly passwordPage = ['V8', 'V9'].includes(
    this._base._appSessionObject.domainSetting('rbtAppRedirectVersion')[0].SwitchValue,
  )
    ? ['passwordmanagement', 'changepassword']
    : ['/managepassword/changepassword'];

  /** Whether the phone knows its owner by finger or face, and the organisation makes use of that. */
  protected readonly rbtIsAutoLoginbyfingerprint = signal(false);
  protected readonly IsAutoLoginbyfingerprintAllow = signal(
    this._base.session(enAppSession.IsAutoLoginbyfingerprintAllow) === 'true',
  );

  constructor() {
    super();
    openScreen({
      page: PageCodes.PG_B2B_USER_AUTH_USERPROFILE,
      log: ['MYPROFILE', 'MYPROFILE', 'EDTIPPROFILECLICK', 'EDTIPPROFILECLICK'],
      trail: () => [
        {
          label: 'MYPROFILE',
          address: '/user/profile',
          title: 'MYPROFILE',
          module: 'user/profile',
          icon: 'breadCrumb_profile',
          isRoot: true,
        },
      ],
    });
    if (this._base._commonService.isMobile()) void this.offerFingerprint();
  }

  protected changePassword(): void {
    void this._base._navigation.navigate(this.passwordPage);
  }

  protected cancel(): void {
    this._base._breadCrumbService.clearAll();
    void this._base._navigation.navigate(['/index']);
  }

  /** The switch moves only once the device knows the learner. */
  protected async updateAutoLoginbyfingerprint(click: Event): Promise<void> {
    click.preventDefault();
    const next = !this.IsAutoLoginbyfingerprintAllow();
    try {
      await this.fingerprint.loginbyfingerprint();
    } catch {
      return;
    }
    this.IsAutoLoginbyfingerprintAllow.set(next);
    this._base._encryptedStorage.set(enAppSession.IsAutoLoginbyfingerprintAllow, next);
  }

  private async submit(): Promise<void> {
    const { profile } = this;
    const { TimeZoneID, DateFormateID, Language } = this.choice().value();
    const request = {
      // The picture may be a new one.
      ...profileOf(this._base._appSessionObject),
      TimeZoneID,
      DateFormateID: Number(DateFormateID),
      Language,
      Ref_language_ID: this.languageData.find((one) => codeOf(one) === Language)?.Ref_Language_ID,
    };
    const ChangedFields = keysOf(profile).filter((name) => request[name] !== profile[name]);
    let isSaved = false;
    try {
      const reply = await firstValueFrom(this._ProfileService.editProfile({ ...request, ChangedFields }));
      isSaved = reply?.message?.toUpperCase() === SAVED;
    } catch (error) {
      const { _globalErrorHandler } = this._base;
      _globalErrorHandler.logError(error, 'User Profile', 'Edit Profile', 'submit', location.href);
    }
    if (!isSaved) return this._base._alertService.error('NOTUPDATED');
    this.remember(request);
    if (Language === profile.Language) {
      this._base._alertService.success('UPDATESUCCESS');
      this._base.log('MYPROFILE', 'MYPROFILE', 'SAVECHANGES', 'SAVECHANGES', '', 'UPDATESUCCESS');
    } else await this.changeLanguage(Language);
  }

  private remember(request: ReturnType<typeof profileOf>): void {
    this.profile = request;
    const store = this._base._encryptedStorage;
    for (const name of [
      'FirstName',
      'MiddleName',
      'LastName',
      'PhoneNumber',
      'MobileNumber',
      'TimeZoneID',
    ] as const)
      store.set(enAppSession[name], request[name]);
    store.set(enAppSession.DateFormatID, request.DateFormateID);
    store.set(enAppSession.defaultLanguage, request.Language);
  }

  /** On the web the app starts anew, so that nothing stays in the old language. */
  private async changeLanguage(language: string): Promise<void> {
    this._multiLingual.changeLanguage(language);
    await this._multiLingual.loaded;
    if (this._base._commonService.isMobile()) this._base._commonService.eventParam('reset language');
    else if (this.isStillShown()) location.reload();
  }

  private async loadTimeZones(): Promise<TimeZoneDetail[]> {
    return rowsOf(await firstValueFrom(this._ProfileService.getTimeZoneMaster()).catch(() => []));
  }

  private async offerFingerprint(): Promise<void> {
    const isThere = await this.fingerprint.isfingerprintAvailable().catch(() => false);
    this.rbtIsAutoLoginbyfingerprint.set(
      isThere && this._base.session(enAppSession.IsAutoLoginbyfingerprintAvailable) === 'true',
    );
  }

  protected readonly codeOf = codeOf;
}

const keysOf = <T extends object>(object: T) => Object.keys(object) as (keyof T)[];
const codeOf = ({ Language_Code }: LanguageDetail) => Language_Code.toLowerCase();

const sectionsOf = (profile: ReturnType<typeof profileOf>) => [
  {
    name: 'PERSONALDETIALS',
    fields: [
      ['FNAME', profile.FirstName],
      ['MNAME', profile.MiddleName],
      ['LNAME', profile.LastName],
      ['USERCODE', profile.UserCode],
      ['DESIGNATION', profile.designation],
      ['DEPARTMENT', profile.department],
    ],
  },
  {
    name: 'CONTACTDETAILS',
    fields: [
      ['EMAILID', profile.EmailID],
      ['MOBILENO', profile.MobileNumber],
      ['PHONENO', profile.PhoneNumber],
    ],
  },
  {
    name: 'LOCATIONDETAILS',
    fields: [
      ['COUNTRY', profile.Country],
      ['STATE', profile.state],
      ['CITY', profile.city],
      ['ADDRESS', profile.Address],
    ],
  },
];
