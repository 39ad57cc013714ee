/*
 * Answers the calls for signing in, for one-time passwords and for changing a password, all
 * against the learners in `world`. The password sign-ins share `signInReply`, the sign-on calls
 * use `signOnReply`, and both describe the learner through `sessionOf`. `sendOneTimePassword`
 * stores digits in `world.passwords` and puts a mail in `world.mails`; `judge` later looks them up
 * under the same key and uses them up. A failed sign-in is an ordinary reply with a `Message`,
 * while a malformed request throws a `Refusal`.
 */
import { createHash, randomInt } from 'node:crypto';
import { settings } from '../src/environments/settings.ts';
import { decryptField, encryptField, fieldKey } from '../src/wire/ciphers.ts';
import { forLearner, Refusal, signed, withKey, type Call, type Calls } from './calls.ts';
import { findLearner, fullName, type Learner, type Tenant, type World } from './world.ts';

const minute = 60_000;
/**
 * 600,000 milliseconds. The mail text names the 10 minutes in words, so both must change together.
 */
const validFor = 10 * minute;
/**
 * Counted per learner within the 15 minutes that `sendOneTimePassword` looks back.
 */
const mostRequests = 5;

export const signInCalls: Calls = {
  'POST v1/User/Signin': signed((call) => {
    const { tenant, body } = call;
    // In the hashed form the field holds an enciphered MD5 digest of password and tenant secret;
    // otherwise it holds the password as typed.
    const isHashed = body.text('IsAdvancedLogin') === 'true';
    if (!isHashed && tenant.settings['rbtAPIRequestMode'] === 'Advance')
      throw new Refusal(
        400,
        'This organisation takes no password as it was typed ("rbtAPIRequestMode" is "Advance").',
      );
    const sent = isHashed ? decryptField(body.text('Password'), sessionKey(tenant)) : body.text('Password');
    // A digest cannot be turned back, so the same one is made from the stored password and
    // compared. If the field could not be deciphered, `sent` is undefined and fits nobody.
    const fits = ({ password }: Learner) =>
      sent === (isHashed ? md5Hex(password + secretOf(tenant)) : password);
    return signInReply(call, fits);
  }),
  'POST v1/User/SigninCustomActiveDirectory': signed((call) =>
    signInReply(call, ({ password }) => password === call.body.text('Password')),
  ),
  /** How many accounts share the address: only then a learner must sign in by user name. */
  'GET v1/User/GetDuplicate_Email': signed(({ world, tenant, query }) => {
    const name = decryptField(query.text('USER_EMAIL'), sessionKey(tenant));
    if (name === undefined)
      throw new Refusal(400, '"USER_EMAIL" cannot be read: it must be ciphered under the session key.');
    // The typed address is trimmed and lowered, so the stored ones must be in lower case to match.
    const sharing = world.learners.filter(
      (one) => one.tenant === tenant.id && one.email === name.trim().toLowerCase(),
    );
    // Two accounts give 2, but one or none gives 0; the call never answers 1.
    return sharing.length > 1 ? sharing.length : 0;
  }),
  'GET bomcal/BOM/PSService': signed(({ world, tenant, query }) => {
    // Turns a list such as [{"ParamName":"strUserName","ParamValue":"ana"}] into { strUserName:
    // 'ana' }. Of a repeated name the last value stays.
    const values = Object.fromEntries(
      (JSON.parse(query.text('param')) as { ParamName: string; ParamValue: string }[]).map((one) => [
        one.ParamName,
        one.ParamValue,
      ]),
    );
    const learner = findLearner(world, tenant, values['strUserName'] ?? '');
    // The lock is looked at before the password, so a locked learner gets that message even with
    // the right one.
    const strAlertMessage = !learner
      ? 'User Does not Exist. Please check your login details.'
      : learner.state === 'locked'
        ? 'You are Locked at Login. Contact Your Reporting Authority.'
        : learner.password === values['strPassword']
          ? 'Logged In Successfully'
          : 'Please enter Correct Password.';
    return { Content: `<?xml version="1.0"?><string>${JSON.stringify({ strAlertMessage })}</string>` };
  }),

  'POST v1/B2BUser/RequestOTP': signed(({ world, tenant, body }) =>
    sendOneTimePassword(world, tenant, body.text('RequestedID')),
  ),
  'POST v1/User/RequestOTP': signed(({ world, tenant, body }) =>
    sendOneTimePassword(world, tenant, body.text('UserFieldValue')),
  ),
  'POST v1/B2BUser/ValidateOTP': signed(({ world, tenant, body }) => {
    const typed = oneTimePasswordOf(body.text('OTP'), body.text('PlainOTP'));
    const answer = judge(world, tenant, body.text('RequestedID'), typed);
    // "Advance" organisations get a digest to compare; others get the plain words, where "expired"
    // is sent as 'false'.
    if (tenant.settings['rbtAPIRequestMode'] === 'Advance') return digest(tenant, answer, typed);
    return { valid: 'true', expired: 'false', invalid: 'invalid' }[answer];
  }),
  'POST v1/User/checkrequestedotp': signed(({ world, tenant, body }) => {
    const typed = oneTimePasswordOf(body.text('OTP'), body.text('PlainOTP'));
    return digest(tenant, judge(world, tenant, body.text('UserFieldValue'), typed), typed);
  }),

  'POST v1/User/PasswordManagement': signed(({ world, tenant, body }) => {
    // A field that cannot be deciphered counts as empty text.
    const open = (name: string) => decryptField(body.text(name), sessionKey(tenant)) ?? '';
    const learner =
      findLearner(world, tenant, open('UserCode')) ?? findLearner(world, tenant, open('userEmail'));
    // An unknown learner and a wrong old password get the same answer. Only after this test is the
    // new password compared with the current one.
    if (!learner || learner.password !== open('OldPassword')) return { message: 'NoSuchUser' };
    if (open('NewPassword') === learner.password) return { message: 'PasswordMatch' };
    changePassword(learner, open('NewPassword'));
    return { message: 'Password Changed Successfully.' };
  }),

  'POST v1/token/sso/login/mobile': withKey(signOnReply),
  'POST v1/token/sso/login/deeplink': withKey(signOnReply),
  'GET v1/UserAuthentication/Order': withKey(() => []),
  'GET v1/B2CUser/RunInitialConfiguration': forLearner(() => true),
};

/**
 * Stores the time in UTC but without its "Z". Only the two states that a new password settles are
 * cleared; a locked or deactivated learner stays so.
 */
export function changePassword(learner: Learner, password: string): void {
  learner.password = password;
  learner.passwordChanged = new Date().toISOString().replace('Z', '');
  if (learner.state === 'password expired' || learner.state === 'must set a password')
    learner.state = undefined;
}

const md5Hex = (text: string) => createHash('md5').update(text).digest('hex');
const secretOf = (tenant: Tenant) => String(tenant.settings['txtAPPKEY']);
/**
 * Depends on the tenant and a fixed setting, not on the learner, so the fields can be deciphered
 * before anyone is looked up.
 */
const sessionKey = (tenant: Tenant) => fieldKey(secretOf(tenant), settings.fieldKeyPart);

/**
 * Keyed by `learner.state`. A state without an entry, such as 'must set a password', does not stop
 * the sign-in; `sessionOf` reports it as `NeedToRegister` 1.
 */
const refusals: Readonly<Record<string, string>> = {
  locked: 'You are Locked at Login. Contact Your Reporting Authority.',
  deactivated: 'User may be deactivated in the System. Contact System Administrator.',
  'too many sessions': 'MAXCONCURRENCYREACH',
  'password expired': 'PasswordExpired',
};

function signInReply({ world, tenant, body, headers }: Call, passwordFits: (learner: Learner) => boolean) {
  const learner = findLearner(world, tenant, body.text('UserCode'));
  // Lets the client see that the reply answers its own request.
  const requestKey = String(headers['userdomainid'] ?? '');
  // The key must have exactly 16 characters and is enciphered under itself. Any other length gives
  // an empty text, which the server sends as null.
  const userdomainId = requestKey.length === 16 ? encryptField(requestKey, requestKey) : '';
  // The password is tested before the state, so the refusals below are told only to someone who
  // gave the right one.
  if (!learner || !passwordFits(learner)) return { Message: 'Invalid user name or password.', userdomainId };
  const refusal = refusals[learner.state ?? ''];
  return refusal ? { Message: refusal, userdomainId } : { ...sessionOf(learner), userdomainId };
}

/** An identity provider has already checked who it is. */
function signOnReply({ world, tenant, body }: Call) {
  const learner = world.learners.find(
    (one) => one.tenant === tenant.id && one.email === body.text('emailID').toLowerCase(),
  );
  if (!learner) return { Message: 'User does not exist.' };
  return { ...sessionOf(learner), userSSOKey: encryptField(learner.password, sessionKey(tenant)) };
}

/**
 * Only the fields read from `learner` differ between people; the address, country, department and
 * the like are the same for everyone.
 */
function sessionOf(learner: Learner) {
  return {
    Message: 'User Login Successful.',
    NeedToRegister: learner.state === 'must set a password' ? 1 : 0,
    id: learner.id,
    UserCode: learner.userCode,
    Salutation: '',
    full_name: fullName(learner),
    FirstName: learner.firstName,
    MiddleName: '',
    LastName: learner.lastName,
    ScreenName: learner.firstName,
    Email: learner.email,
    Address: 'Main quay 4',
    CountyID: 3,
    StateID: 0,
    CityID: 0,
    CountryName: 'Portugal',
    StateName: '',
    CityName: '',
    MobileNumber: learner.mobile ?? '',
    PhoneNumber: '',
    TimeZoneID: 1,
    UserPhoto: '',
    Gender: '',
    UserType: learner.userType ?? 'User',
    InternetAccess: 'Yes',
    ActiveDays: 365,
    UCMMCode: `UC${learner.id}`,
    isManager: learner.isManager ? 1 : 0,
    hideProfile: false,
    userAccessLevel: 'user',
    UserMasters: [
      {
        Ref_UserMaster_ID: 1,
        UserMaster_Name: 'Department',
        Ref_UserMasterData_ID: 1,
        UserMasterData_Name: 'Kitchen',
        Sequence: 1,
      },
    ],
    DateFormateID: 1,
    DateFormat: 'dd/mm/yyyy',
    UserRole: 'Learner',
    PasswordChangeDate: learner.passwordChanged,
  };
}

function sendOneTimePassword(world: World, tenant: Tenant, name: string): string {
  const learner = findLearner(world, tenant, name);
  if (!learner) return 'Email ID / UserName Does Not Exist.';
  const key = `${tenant.id}/${learner.id}`;
  // A sliding window: after requests at minutes 0 to 4, one at minute 10 is refused, but at minute
  // 15 the first has dropped out and four remain. Refused requests are not recorded, so they do
  // not prolong the wait.
  const requests = (world.passwords.get(key)?.requests ?? []).filter((at) => Date.now() - at < 15 * minute);
  if (requests.length >= mostRequests)
    return 'Maximum number for OTP request has been exceed. Please try after 15 minutes.';
  // The upper bound is exclusive, so the number always has six digits.
  const digits = String(randomInt(100_000, 1_000_000));
  // Replaces the earlier entry, so only the newest digits count.
  world.passwords.set(key, { digits, sent: Date.now(), requests: [...requests, Date.now()] });
  world.mails.unshift({
    at: new Date().toISOString(),
    to: learner.email,
    subject: `${digits} is your one-time password`,
    text: `Hello ${learner.firstName},\n\nyour one-time password for ${tenant.name} is ${digits}. It is valid for 10 minutes.`,
  });
  return 'OTP send to registered mail id.';
}

/**
 * "123456" must come with "MTIzNDU2". The texts are compared before trimming, so spaces around the
 * digits must be in both.
 */
function oneTimePasswordOf(base64: string, plain: string): string {
  if (Buffer.from(plain).toString('base64') !== base64)
    throw new Refusal(400, '"OTP" must be the Base64 text of "PlainOTP".');
  return plain.trim();
}

type Answer = 'valid' | 'expired' | 'invalid';

/** A password is good for one sign-in. */
function judge(world: World, tenant: Tenant, name: string, typed: string): Answer {
  // An unknown name gives a key ending in "undefined", which is never stored, so the answer is
  // 'invalid'.
  const key = `${tenant.id}/${findLearner(world, tenant, name)?.id}`;
  const sent = world.passwords.get(key);
  // The digits are compared before the age, so 'expired' is told only for the right ones.
  if (!sent || sent.digits !== typed) return 'invalid';
  if (Date.now() - sent.sent > validFor) return 'expired';
  // Only the digits are emptied. Keeping `requests` means that a used password still counts
  // towards the limit.
  world.passwords.set(key, { ...sent, digits: '' });
  return 'valid';
}

/**
 * Mixing in the secret and the typed digits makes the reply differ from one password to the next.
 * A caller who knows both can build the digest for each word and compare.
 */
function digest(tenant: Tenant, answer: Answer, typed: string): string {
  const word = { valid: settings.otpValidWord, expired: settings.otpExpiredWord, invalid: 'invalid' }[answer];
  return md5Hex(word + secretOf(tenant) + typed);
}
