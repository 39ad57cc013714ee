import type { AppSessionObject } from '../../../appsessionobjects/appsessionobject';

/** How the tenant lets its learners in. Captions are translation keys. */
export interface SignInSettings {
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
  /** The organisation's own authentication service; "-" for none. */
  readonly AuthenticationWebServiceUrl: string;
  /** The tenant's own directory knows some of the users. */
  readonly isCustomeActive: boolean;
  readonly userTypeADFS: 'true' | 'false';
  readonly chkEmployees: string;
  readonly chkOthers: string;
  readonly rbtDisplayCouponCode: boolean;
  readonly txtCouponTitle: string;
  readonly txtCouponTextTitleKey: string;
}

const E_MAIL = /^[a-zA-Z0-9.!#$%&’'*+/=?^_{|}~-]+@[a-zA-Z0-9-]+(?:\.[a-zA-Z0-9-]+)*$/;
const ANYTHING = /^.*/;

export async function signInSettings(
  session: Pick<AppSessionObject, 'getDomainSetting'>,
): Promise<SignInSettings> {
  const options = async (key: string) =>
    (await session.getDomainSetting(key)).map(({ SwitchValue }) => SwitchValue ?? '');
  const text = async (key: string, unset = '') => (await options(key))[0] || unset;
  const isYes = async (key: string) => (await text(key)).toLowerCase() === 'yes';

  const title = await text('txtOthersLoginText');
  const directory = (await text('txtCustomActiveDirectoryURL', 'NA')).toUpperCase();
  const hasDirectory = await isYes('rbtCustomActiveDirectory');
  const groups = await options('chkLoginPopUpText');
  return {
    title: ['', '-', 'NA'].includes(title) ? 'SIGNIN_WITH_USERNAMEAND_PASSWORD' : title,
    txtLoginUserNameText: await text('txtLoginUsernameText', 'USERNAMEEMAILID'),
    txtLoginUserNamePHText: await text('txtLoginUserNamePHText', 'ENTERUSERNAMEHERE'),
    txtPasswordText: await text('txtPasswordText', 'PASSWORD'),
    txtPasswordWatermarkText: await text('txtPasswordWatermarkText', 'ENTERPASSWORDHERE'),
    ForgotPasswordTitleLabel: await text('txtForgotPasswordTitle', 'Forgot Password'),
    IsForgotPasswordDisplay: await isYes('rbtIsForgotPasswordAllowed'),
    pattern1: userNamePattern(await options('chkLoginAuthenticationType')),
    passpatt: await text('txtPasswordValidator'),
    isTwofactorauthantication: (await text('rbtTwoFactorAuthentication')) === 'Yes',
    txtOTPValidationmessage: await text('txtOTPValidationmessage', 'OTPSENDTOYOUREMAILORMOBILENUMBER'),
    AuthenticationWebServiceUrl: await text('txtAuthenticationWebServiceUrl'),
    isCustomeActive: hasDirectory && directory !== 'NA',
    userTypeADFS: hasDirectory ? 'true' : 'false',
    chkEmployees: groups.includes('Employee/Flexi') ? 'EMPLOYEES_FLEXI' : 'EMPLOYEES',
    chkOthers: 'OTHERS',
    rbtDisplayCouponCode: (await text('rbtDisplayCouponCode')) === 'Yes',
    txtCouponTitle: await text('txtCouponTitleKey', 'HAVECOMPANYCODE'),
    txtCouponTextTitleKey: await text('txtCouponTextTitleKey', 'COUPONCODE'),
  };
}

/** A tenant that accepts one kind of name may insist on e-mail addresses. */
function userNamePattern(kinds: readonly string[]): RegExp {
  return kinds.length === 1 && kinds[0].toUpperCase().startsWith('E') ? E_MAIL : ANYTHING;
}
