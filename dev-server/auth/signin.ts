/*
 * Answers the ways to sign in with a password and shapes the session reply they share. The
 * academy's and the directory's calls each hand signInReply their own test of the password; it
 * finds the learner, applies the test, then lets the learner's state refuse or sessionOf describe
 * the account. replyToNamed takes the same last steps for a learner already identified elsewhere.
 * PSService plays an organisation's own service, whose passwords live in world.notes apart from
 * the academy's. secretOf and sessionKey supply the keys for all of this.
 */
import { settings } from '../../src/environments/settings.ts';
import { decryptField, encryptField, fieldKey } from '../../src/wire/ciphers.ts';
import { hexDigest } from '../../src/wire/digest.ts';
import { dateFormats } from '../account/profile.ts';
import { Refusal, signed, withKey, type Call, type Calls } from '../calls.ts';
import { findLearner, fullName, type Learner, type Tenant, type World } from '../world.ts';

export const signInCalls: Calls = {
  'POST v1/User/Signin': signed((call) => {
    const { tenant, body } = call;
    // When hashed, "Password" holds a digest of password and secret, ciphered once more under the
    // session key; otherwise it is the password as typed.
    const isHashed = body.text('IsAdvancedLogin') === 'true';
    if (!isHashed && tenant.settings['rbtAPIRequestMode'] === 'Advance')
      throw new Refusal(
        400,
        'This organisation takes no password as it was typed ("rbtAPIRequestMode" is "Advance").',
      );
    const sent = isHashed ? decryptField(body.text('Password'), sessionKey(tenant)) : body.text('Password');
    // The digest is made afresh from the stored password, which is why that is kept readable. A
    // text that deciphers to undefined equals no digest.
    const fits = ({ password }: Learner) =>
      sent === (isHashed ? hexDigest(password + secretOf(tenant)) : password);
    return signInReply(call, fits);
  }),
  /** The directory keeps the password to itself, so the reply brings the one that signs the learner's requests. */
  'POST v1/User/SigninCustomActiveDirectory': signed((call) => {
    const typed = call.body.text('Password');
    const reply = signInReply(
      call,
      ({ directoryPassword, password }) => typed === (directoryPassword ?? password),
    );
    // A refusal has no "UserCode", so the field tells a successful reply from the others, and the
    // signing password is added to successes alone.
    const learner = 'UserCode' in reply && findLearner(call.world, call.tenant, reply.UserCode);
    return learner
      ? { ...reply, userSSOKey: encryptField(learner.password, sessionKey(call.tenant)) }
      : reply;
  }),
  /** How many accounts share the address: only then a learner must sign in by user name. */
  'GET v1/User/GetDuplicate_Email': signed(({ world, tenant, query }) => {
    const name = decryptField(query.text('USER_EMAIL'), sessionKey(tenant));
    if (name === undefined)
      throw new Refusal(400, '"USER_EMAIL" cannot be read: it must be ciphered under the session key.');
    // The typed address is trimmed and lowercased, the stored one is compared as it is, so
    // learners must be stored with lowercase addresses to be counted.
    const sharing = world.learners.filter(
      (one) => one.tenant === tenant.id && one.email === name.trim().toLowerCase(),
    );
    // One account alone counts as 0, while three accounts give 3.
    return sharing.length > 1 ? sharing.length : 0;
  }),
  'GET bomcal/BOM/PSService': signed(({ world, tenant, query }) => {
    if (!query.text('serviceURL').startsWith('http'))
      throw new Refusal(502, '"serviceURL" is no address: the organisation has no service of its own.');
    // Turns the list of name and value pairs into a record:
    // {"ParamName":"strEmailID","ParamValue":"a"} becomes strEmailID: "a". If a name comes twice,
    // the later value stays.
    const values = Object.fromEntries(
      (JSON.parse(query.text('param')) as { ParamName: string; ParamValue: string }[]).map((one) => [
        one.ParamName,
        one.ParamValue,
      ]),
    );
    // The next name is tried if one is absent, not if it is empty.
    const name = values['strEmailID'] ?? values['strUserName'] ?? values['strUserCode'] ?? '';
    const learner = findLearner(world, tenant, name);
    // The last part of the address selects the page: one ending in "/ChangePassword" changes the
    // password, and an ending without an entry in servicePages is taken as a sign-in.
    const judge = servicePages[query.text('serviceURL').split('/').at(-1) ?? ''] ?? judgePassword;
    const strAlertMessage = learner ? judge(world, learner, values) : stranger;
    // The message is JSON inside an XML string, so a client has to unwrap it twice.
    return { Content: `<?xml version="1.0"?><string>${JSON.stringify({ strAlertMessage })}</string>` };
  }),

  'GET v1/UserAuthentication/Order': withKey(() => []),
};

type Values = Readonly<Record<string, string>>;
const stranger = 'User Does not Exist. Please check your login details.';

/**
 * Until a note exists, the service accepts the academy's password. A change on either side creates
 * the note, and from then on the two can differ.
 */
const servicePassword = ({ notes }: World, { id, password }: Learner) =>
  notes.get(`service/${id}`) ?? password;

function judgePassword(world: World, learner: Learner, values: Values): string {
  // Asked before the password, so a locked learner gets this answer whatever was typed.
  if (learner.state === 'locked') return 'You are Locked at Login. Contact Your Reporting Authority.';
  return servicePassword(world, learner) === values['strPassword']
    ? 'Logged In Successfully'
    : 'Please enter Correct Password.';
}

function changeServicePassword(world: World, learner: Learner, values: Values): string {
  const old = servicePassword(world, learner);
  // Compares with the stored password before the typed old one is checked, so choosing the same
  // password again gives this message even if the old one was mistyped.
  if (old === values['strNewPassword']) return 'New Password and Old Password can not be same.';
  if (old !== values['strOldPassword']) return 'Please enter Correct Password.';
  // Touches the service's note alone; the learner's password at the academy stays as it was.
  world.notes.set(`service/${learner.id}`, values['strNewPassword']);
  return 'Password has been changed successfully.';
}

/** It knows nobody's user name here. */
function mailServicePassword(world: World, learner: Learner, { strEmailID }: Values): string {
  // The learner may have been found by user code, but the text must equal the stored address
  // exactly, including its case.
  if (strEmailID !== learner.email) return stranger;
  world.mails.unshift({
    at: new Date().toISOString(),
    to: learner.email,
    subject: 'Your password at work',
    text: `Hello ${learner.firstName},\n\nyour password is ${servicePassword(world, learner)}`,
  });
  return 'Your password has been mailed to your Email Id.';
}

const servicePages: Readonly<Record<string, typeof judgePassword>> = {
  ChangePassword: changeServicePassword,
  ForgotPassword: mailServicePassword,
};

export const secretOf = (tenant: Tenant) => String(tenant.settings['txtAPPKEY']);
export const sessionKey = (tenant: Tenant) => fieldKey(secretOf(tenant), settings.fieldKeyPart);

/**
 * States that keep somebody out, with the words the client receives. "must set a password" is
 * absent on purpose of the flow: such a learner gets in, and sessionOf sets NeedToRegister to 1.
 */
const refusals: Readonly<Record<string, string>> = {
  locked: 'You are Locked at Login. Contact Your Reporting Authority.',
  deactivated: 'User may be deactivated in the System. Contact System Administrator.',
  'too many sessions': 'MAXCONCURRENCYREACH',
  'password expired': 'PasswordExpired',
  'not confirmed': 'PLEASEVALIDATEOTP',
};

function signInReply({ world, tenant, body, headers }: Call, passwordFits: (learner: Learner) => boolean) {
  const name = body.text('UserCode');
  // Pupils sign in by first name and mobile number, which together are their user code.
  const learner =
    findLearner(world, tenant, name) ?? findLearner(world, tenant, name + body.text('Password'));
  // Lets the client see that the reply answers its own request.
  const requestKey = String(headers['userdomainid'] ?? '');
  // The client's key is ciphered under itself, so whoever knows the key can check the reply. A
  // header that is not 16 characters long gives an empty text.
  const userdomainId = requestKey.length === 16 ? encryptField(requestKey, requestKey) : '';
  // Unknown name and wrong password look alike, and the learner's state is revealed only after the
  // password has fitted.
  if (!learner || !passwordFits(learner)) return { Message: 'Invalid user name or password.', userdomainId };
  const refusal = refusals[learner.state ?? ''];
  return refusal ? { Message: refusal, userdomainId } : { ...sessionOf(learner), userdomainId };
}

/** The reply about somebody whom another system names. It brings along the password that signs their requests. */
export function replyToNamed(tenant: Tenant, learner: Learner | undefined) {
  if (!learner)
    return { Message: 'The academy does not know this account. Ask your training desk for help.' };
  const refusal = refusals[learner.state ?? ''];
  if (refusal) return { Message: refusal };
  // The password travels ciphered under the session key, which the client needs to read it.
  return { ...sessionOf(learner), userSSOKey: encryptField(learner.password, sessionKey(tenant)) };
}

/**
 * Mixes the learner's own data with fixed values for fields that World does not supply here. Date
 * formats are numbered from 1, so dateFormat 2 takes dateFormats[1], and a learner without one
 * gets number 1. Without masters of their own, learners appear in the department "Kitchen".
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
    TimeZoneID: learner.timeZone ?? 1,
    // The platform names the place on its own disk.
    UserPhoto: learner.photo ? `D:\\learning.server${learner.photo}` : '',
    Gender: '',
    UserType: learner.userType ?? 'User',
    InternetAccess: 'Yes',
    ActiveDays: 365,
    UCMMCode: `UC${learner.id}`,
    isManager: learner.isManager ? 1 : 0,
    hideProfile: false,
    userAccessLevel: 'user',
    UserMasters: Object.entries(learner.masters ?? { Department: 'Kitchen' }).map(([name, value], index) => ({
      Ref_UserMaster_ID: index + 1,
      UserMaster_Name: name,
      Ref_UserMasterData_ID: index + 1,
      UserMasterData_Name: value,
      Sequence: 1,
    })),
    DateFormateID: learner.dateFormat ?? 1,
    DateFormat: dateFormats[(learner.dateFormat ?? 1) - 1],
    UserRole: 'Learner',
    PasswordChangeDate: learner.passwordChanged,
  };
}
