import { environment } from '../../../../environments/environment';
import type { AppSessionObject } from '../../../appsessionobjects/appsessionobject';
import type { SettingKey } from '../../../model/settingkey';

/** How the tenant lets its learners in. Captions are translation keys. */
export interface SignInSettings {
  /** Employees sign in through their organisation, and the form is for everybody else. */
  readonly isForEmployees: boolean;
  readonly title: string;
  readonly txtLoginUserNameText: string;
  readonly txtLoginUserNamePHText: string;
  readonly txtPasswordText: string;
  readonly txtPasswordWatermarkText: string;
  readonly ForgotPasswordTitleLabel: string;
  readonly IsForgotPasswordDisplay: boolean;
  /** What the user field must match. */
  readonly pattern1: RegExp;
  /** The tenant's password rule, a pattern. */
  readonly passpatt: string;
  readonly isTwofactorauthantication: boolean;
  readonly txtOTPValidationmessage: string;
  /** The tenant's own directory knows some of the users. */
  readonly isCustomeActive: boolean;
  readonly userTypeADFS: 'true' | 'false';
  readonly chkEmployees: string;
  readonly chkOthers: string;
  /** People may register by themselves. */
  readonly signUp: boolean;
  /** Pupils choose their language before anything else, which belongs to signing up. */
  readonly asksLanguageFirst: boolean;
  /** The tenant composes the forms for signing in and up. */
  readonly IsNewSignUp: boolean;
  /** Whom to write to when nothing helps; empty for most. */
  readonly emailTo: string;
  readonly rbtDisplayCouponCode: boolean;
  readonly txtCouponTitle: string;
  readonly txtCouponTextTitleKey: string;
  /** Other systems may say who the learner is. */
  readonly hasOtherWays: boolean;
}

const E_MAIL = /^[a-zA-Z0-9.!#$%&’'*+/=?^_{|}~-]+@[a-zA-Z0-9-]+(?:\.[a-zA-Z0-9-]+)*$/;
const ANYTHING = /^.*/;

/** Organisations leave a setting out in several ways. */
export const isSet = (value: string): boolean => !['', '-', 'NA'].includes(value.trim());

export function signInSettings(session: Pick<AppSessionObject, 'domainSetting'>): SignInSettings {
  const options = (key: SettingKey) => session.domainSetting(key).map(({ SwitchValue }) => SwitchValue);
  const text = (key: SettingKey, unset = '') => options(key)[0] || unset;
  const isYes = (key: SettingKey) => text(key).toLowerCase() === 'yes';

  const title = text('txtOthersLoginText');
  const directory = text('txtCustomActiveDirectoryURL', 'NA').toUpperCase();
  const hasDirectory = isYes('rbtCustomActiveDirectory');
  const groups = options('chkLoginPopUpText');
  const IsNewSignUp = text('rbtIsNewSignup') === 'Yes';
  const isForEmployees =
    environment.showCustomText || environment.samlHosts.some((host) => location.href.includes(`//${host}`));
  return {
    isForEmployees,
    title: isForEmployees ? 'OTHERSLOGINAS' : isSet(title) ? title : 'SIGNIN_WITH_USERNAMEAND_PASSWORD',
    txtLoginUserNameText: text('txtLoginUsernameText', 'USERNAMEEMAILID'),
    txtLoginUserNamePHText: IsNewSignUp
      ? text('txtLoginUsernameWatermarkText', 'Enter Username here')
      : text('txtLoginUserNamePHText', 'ENTERUSERNAMEHERE'),
    txtPasswordText: text('txtPasswordText', 'PASSWORD'),
    txtPasswordWatermarkText: text('txtPasswordWatermarkText', 'ENTERPASSWORDHERE'),
    ForgotPasswordTitleLabel: text('txtForgotPasswordTitle', 'Forgot Password'),
    IsForgotPasswordDisplay: isYes('rbtIsForgotPasswordAllowed'),
    pattern1: userNamePattern(options('chkLoginAuthenticationType')),
    passpatt: text('txtPasswordValidator'),
    isTwofactorauthantication: text('rbtTwoFactorAuthentication') === 'Yes',
    txtOTPValidationmessage: text('txtOTPValidationmessage', 'OTPSENDTOYOUREMAILORMOBILENUMBER'),
    isCustomeActive: hasDirectory && directory !== 'NA',
    userTypeADFS: hasDirectory ? 'true' : 'false',
    chkEmployees: groups.includes('Employee/Flexi') ? 'EMPLOYEES_FLEXI' : 'EMPLOYEES',
    chkOthers: groups.includes('Associates') ? 'ASSOCIATES' : 'OTHERS',
    signUp: isYes('rbtSignUp'),
    asksLanguageFirst: text('ddlSignUpTemplate') === 'SelvinWorld - Sequenced',
    IsNewSignUp,
    emailTo: IsNewSignUp && isSet(text('txtEmailTo')) ? text('txtEmailTo') : '',
    rbtDisplayCouponCode: text('rbtDisplayCouponCode') === 'Yes',
    txtCouponTitle: text('txtCouponTitleKey', 'HAVECOMPANYCODE'),
    txtCouponTextTitleKey: text('txtCouponTextTitleKey', 'COUPONCODE'),
    hasOtherWays:
      (['rbtADFSSSO', 'rbtSAMLSSO', 'rbtIsAzureADAuthentication'] as const).some(isYes) ||
      isSet(text('txtLinkedInClientID')),
  };
}

/** Whoever composes the form for registering knows accounts by its fields; the directory knows its own. */
export const isKnownByFields = (
  tenant: Pick<SignInSettings, 'IsNewSignUp' | 'isCustomeActive'>,
  userType: SignInSettings['userTypeADFS'],
): boolean => tenant.IsNewSignUp && !(tenant.isCustomeActive && userType === 'true');

/** A tenant that accepts one kind of name may insist on e-mail addresses. */
function userNamePattern(kinds: readonly string[]): RegExp {
  return kinds.length === 1 && kinds[0].toUpperCase().startsWith('E') ? E_MAIL : ANYTHING;
}
