/*
 * Registers new learners and supplies the lists their forms need. On the first path, register
 * creates a learner in the state "not confirmed", which a one-time password or a mailed link
 * lifts. On the second, for forms an organisation composes, addOrModify leaves a "registering/"
 * note instead, and UserAuthentication/SignIn removes it. Links and unfinished registrations are
 * both kept in world.notes, and passwords.ts does the sending, confirming and changing.
 */
import { randomUUID } from 'node:crypto';
import { Refusal, signed, type Call, type Calls } from '../calls.ts';
import { masters, mastersOf, places, registrationFields } from '../seed/signup.ts';
import { findLearner, fullName, nextNumber, type Learner, type Tenant, type World } from '../world.ts';
import { changePassword, hasConfirmed, sendOneTimePassword } from './passwords.ts';

/** How people become learners by themselves, and what organisations want to know about theirs. */
export const signUpCalls: Calls = {
  'POST v1/B2BUser/Registration': signed(register),
  /** Whether the one-time password of the registration was right. */
  'GET v1/User/IsB2BRegistrationComplete': signed(({ world, tenant, query }) => {
    query.text('Flag');
    const learner = findLearner(world, tenant, query.text('User_Email'));
    // An address nobody has is answered like one still waiting for confirmation.
    return learner && learner.state !== 'not confirmed' ? 'VALIDATE' : 'RESENDOTP';
  }),
  'GET v1/B2CUser/RunInitialConfiguration': signed(({ query }) => query.number('Ref_User_ID') > 0),
  'POST v1/B2BUser/MailConfirmation': signed(({ world, tenant, body, host }) => {
    const learner = findLearner(world, tenant, body.text('User_Email'));
    if (!learner) return 'FAILED';
    // Set again at each mail, so the learner cannot sign in until the link is opened or a one-time
    // password is confirmed.
    learner.state = 'not confirmed';
    const guid = randomUUID();
    // Ties the random part of the link to the learner's number; RegistrationConfirmation looks it
    // up under the same prefix.
    world.notes.set(`confirmation/${guid}`, learner.id);
    mail(
      world,
      learner,
      `Confirm your account at ${tenant.name}`,
      `Open this link: http://${host}/confirmation/${guid}`,
    );
    return 'SEND';
  }),
  'GET v1/B2BUser/RegistrationConfirmation': signed(({ world, query }) => {
    const id = world.notes.get(`confirmation/${query.text('RowGUID')}`);
    const learner = world.learners.find((one) => one.id === id);
    // An unknown link finds no note, hence no id and no learner, and ends here.
    if (!learner) throw new Refusal(404, 'Nobody has registered under this link.');
    learner.state = undefined;
  }),
  'GET v1/B2CUser/CouponCode': signed(({ query }) => {
    // An empty answer means that the code is good, and "??" lets it pass because it replaces
    // missing entries alone. "quay-10" gives an empty ccresponse and couponCode "QUAY-10"; an
    // unknown code gives the message and an empty couponCode.
    const ccresponse = couponAnswers[query.text('CouponCode').toUpperCase()] ?? 'Invalid Coupon Code';
    return [{ ccresponse, couponCode: ccresponse ? '' : query.text('CouponCode').toUpperCase(), logo: '' }];
  }),

  'GET v1/Organisation/MasterData': signed(masterData),
  'GET v1/Organisation/Masterdata': signed(masterData),

  // Forms that an organisation composes.
  'GET Admin/MasterManagement/RegistrationFieldConfiguration': signed(() => registrationFields),
  'POST Admin/UserManagement/CheckUserFieldValue': signed(({ world, tenant, body }) => {
    const learner = findLearner(world, tenant, body.text('UserFieldValue'));
    // Several codes may come separated by commas. The order of fieldRows decides, not theirs:
    // "UF_Mobile,UF_Email" returns the email row.
    const codes = body.text('UserFieldCode').toLowerCase().split(',');
    const row = learner && fieldRows(learner).find(({ userFieldCode }) => codes.includes(userFieldCode));
    return row ? [{ ...row, isRegistrationDone: !isRegistering(world, learner) }] : [];
  }),
  'POST Admin/UserManagement/User': signed(addOrModify),
  'POST Admin/UserManagement/RequestPassword': signed(({ world, tenant, body }) => {
    const learner = findLearner(world, tenant, body.text('UserFieldValue'));
    if (learner) mailPassword(world, tenant, learner);
    return learner ? 'PASSWORDSENT' : '';
  }),
  'POST v1/UserAuthentication/SignIn': signed(({ world, tenant, body }) => {
    const learner = findLearner(world, tenant, body.text('userFieldValue'));
    // The sign-in that ends a registration also needs a recently confirmed one-time password; an
    // ordinary one needs the password alone.
    const isFinishing = body.text('Flag') === 'SIGNUP';
    if (
      !learner ||
      learner.password !== body.text('Password') ||
      (isFinishing && !hasConfirmed(world, learner))
    )
      return { Message: 'USERANDPASSWORDINCORRECT', FieldValues: [], UserMasters: [] };
    // From here on the account counts as registered, and addOrModify answers EMAILEXISTS instead
    // of replacing it.
    world.notes.delete(`registering/${learner.id}`);
    return fieldValueReply(learner);
  }),
  'POST v1/UserAuthentication/ManagePassword': signed(({ world, learner: caller, body }) => {
    const learner = world.learners.find(({ id }) => id === body.number('ref_User_ID'));
    // In this call "userFieldValue" is the new password, not the name of a learner as in the calls
    // above.
    const password = body.text('userFieldValue');
    const isOwner = learner && (learner === caller || hasConfirmed(world, learner));
    if (!isOwner || !password || password !== body.text('userConfirmValue')) return 'PASSWORDNOTUPDATED';
    // Signed-in learners must also give their current password. Somebody who comes by way of a
    // one-time password has shown enough in hasConfirmed.
    if (learner === caller && body.text('userCurrentPasswordValue') !== learner.password)
      return 'PASSWORDNOTUPDATED';
    // Also uses up the confirmation, so a second change by that way needs a new one-time password.
    changePassword(world, learner, password);
    return 'USERPASSWORDUPDATED';
  }),
  'POST v1/Event/Trigger': signed(({ world, tenant, body }) => {
    const learner = world.learners.find(({ id }) => id === body.number('TriggerFor_User'));
    // Other events are accepted and have no effect.
    if (body.text('Event_Identifier') === 'EVT_USER_FORGOT_PASSWORD' && learner)
      mailPassword(world, tenant, learner);
  }),
};

/** What is wrong with a code; nothing with the first. */
const couponAnswers: Readonly<Record<string, string>> = {
  'QUAY-10': '',
  'REED-09': 'This code was valid until the end of last year.',
};

const mail = (world: World, learner: Learner, subject: string, text: string) =>
  world.mails.unshift({
    at: new Date().toISOString(),
    to: learner.email,
    subject,
    text: `Hello ${learner.firstName},\n\n${text}`,
  });

const mailPassword = (world: World, { name }: Tenant, learner: Learner) =>
  mail(world, learner, `Your password for ${name}`, `Your password is ${learner.password}`);

/** How the address of a candidate begins whom the hotels turn down. */
const notEligible = 'not.eligible';

/**
 * Callers run this before they change anything. The setting may be written in any case, and a
 * missing one counts as a no.
 */
function checkSignUp({ name, settings }: Tenant): void {
  if (String(settings['rbtSignUp']).toLowerCase() !== 'yes')
    throw new Refusal(403, `Nobody can register at ${name} ("rbtSignUp" is "No").`);
}

/** Answers with a message, "|" and the new user's number. Whoever never confirmed an earlier try may start again. */
function register(call: Call): string {
  const { world, tenant, body } = call;
  checkSignUp(tenant);
  for (const name of ['Salutation', 'MasterData', 'LanguageCode', 'RequestedBy']) body.text(name);
  if (body.text('Flag') !== 'SIGNUP' || body.text('Type') !== 'SIGNUP')
    throw new Refusal(400, '"Flag" and "Type" must be "SIGNUP".');
  const email = body.text('EmailID').toLowerCase();
  const isCandidate = tenant.settings['ddlSignUpTemplate'] === 'Norvale - Hirelane';
  // In these replies the part after "|" is 0 where a success has the new learner's number.
  if (isCandidate && email.startsWith(notEligible)) return 'User not eligible in norvale hirelane~0|0';
  // Must come before the checks below, or the abandoned try would itself make the address count as
  // taken. The new try gets a new number.
  world.learners = world.learners.filter(
    (one) => !(one.tenant === tenant.id && one.state === 'not confirmed' && one.email === email),
  );
  const taken = (field: string) => findLearner(world, tenant, body.text(field));
  // Email, user code and mobile number are checked in this order, and the first that is taken
  // decides the answer.
  if (taken('EmailID'))
    return isCandidate ? 'User already exists in norvale hirelane~0|0' : 'Email id already exists|0';
  if (taken('UserCode')) return 'User Code already exists|0';
  if (taken('MobileNumber')) return 'Mobile Number already exists|0';
  const learner = newLearner(world, tenant, {
    userCode: body.text('UserCode'),
    email,
    password: body.text('Password'),
    firstName: body.text('FirstName'),
    lastName: body.text('LastName'),
    mobile: body.text('MobileNumber'),
  });
  learner.state = 'not confirmed';
  // The learner has to be in world.learners by now, because sendOneTimePassword searches for them
  // by the fields of this same request. Its "Type", SIGNUP, becomes the purpose that hasConfirmed
  // accepts later. The result reads like "OTP send to registered mail id.|57".
  return `${sendOneTimePassword(call)}|${learner.id}`;
}

type Person = Pick<Learner, 'userCode' | 'email' | 'password' | 'firstName' | 'lastName' | 'mobile'>;

/**
 * Adds the learner without a state, which means free to sign in; a caller that wants a
 * confirmation first sets the state afterwards.
 */
function newLearner(world: World, tenant: Tenant, person: Person): Learner {
  const learner: Learner = {
    ...person,
    id: nextNumber(world),
    tenant: tenant.id,
    about: 'Has registered since the server started',
    passwordChanged: new Date().toISOString().replace('Z', ''),
  };
  world.learners.push(learner);
  return learner;
}

const isRegistering = ({ notes }: World, { id }: Learner) => notes.has(`registering/${id}`);

function addOrModify({ world, tenant, body }: Call): string {
  checkSignUp(tenant);
  const mapping = body.all['userFieldMapping'] as readonly Readonly<Record<string, string>>[];
  // Fields arrive as a list of codes and values; a code that is not in it gives an empty text.
  const value = (code: string) =>
    mapping.find(({ userFieldCode }) => userFieldCode === code)?.['userFieldStartValue'] ?? '';
  if (!body.text('userMasterDataIDs').endsWith('~GUEST'))
    throw new Refusal(400, '"userMasterDataIDs" must end with "~GUEST".');
  const known = findLearner(world, tenant, value('uf_email'));
  // A finished account is left alone. An unfinished one is taken out and created anew under
  // another number, which the reply calls a modification.
  if (known && !isRegistering(world, known)) return 'EMAILEXISTS';
  if (known) world.learners = world.learners.filter((one) => one !== known);
  // Splits at the first space: "Ana Maria Reis" becomes first name "Ana" and last name "Maria
  // Reis".
  const [firstName = '', ...others] = value('uf_name').split(' ');
  const learner = newLearner(world, tenant, {
    userCode: value('uf_email').toLowerCase(),
    email: value('uf_email').toLowerCase(),
    password: value('uf_password'),
    firstName,
    lastName: others.join(' '),
    mobile: value('uf_mobile'),
  });
  learner.masters = { UserType: 'Guest' };
  // Marks the registration as unfinished until the first successful UserAuthentication/SignIn.
  world.notes.set(`registering/${learner.id}`, true);
  mailPassword(world, tenant, learner);
  return known ? 'USERMODIFIED' : 'USERADDED';
}

/**
 * The codes are lowercased here because CheckUserFieldValue lowercases what it was asked before
 * comparing. The email row stands first and so wins when several codes are asked for.
 */
const fieldRows = (learner: Learner) =>
  [
    ['UF_Email', 'Email ID', learner.email],
    ['UF_Mobile', 'Mobile Number', learner.mobile ?? ''],
    ['UF_Name', 'Full Name', fullName(learner)],
    ['UF_Code', 'User_Code', learner.userCode],
  ].map(([code = '', userFieldName, userFieldStartValue]) => ({
    Ref_User_ID: learner.id,
    userAccessLevel: 'user',
    userFieldName,
    userFieldCode: code.toLowerCase(),
    userFieldStartValue,
  }));

export const fieldValueReply = (learner: Learner) => ({
  Message: 'LOGIN',
  FieldValues: fieldRows(learner),
  UserMasters: Object.entries(learner.masters ?? {}).map(([UserMaster, UserMasterData], index) => ({
    Ref_UserMaster_ID: index + 1,
    UserMaster,
    Ref_UserMasterData_ID: index + 1,
    UserMasterData,
    Sequence: index + 1,
  })),
});

/**
 * Id counts from 1 within its list, and PerentID is the Id of the entry one level up, or 0 at the
 * top.
 */
type Entry = { readonly Id: number; readonly Name: string; readonly PerentID: number };

/** Country, state and city hang below each other. Without a parent ("-1") a list comes whole. */
function masterData({ tenant, query }: Pick<Call, 'tenant' | 'query'>) {
  const name = query.text('MasterName');
  const parent = query.number('PerentID');
  // An organisation's own list goes before the common one of that name; places are consulted if
  // neither exists. A name found nowhere gives an empty list, not an error.
  const own = mastersOf[tenant.id]?.[name] ?? masters[name];
  const entries = own
    ? own.map((Name, index): Entry => ({ Id: index + 1, Name, PerentID: 0 }))
    : (placeLists[name] ?? []);
  // PerentID 3 with "State" gives the states of the third country. Lists without levels have
  // parent 0 throughout, so they come back for 0 and for -1.
  return [{ MasterData: parent === -1 ? entries : entries.filter(({ PerentID }) => PerentID === parent) }];
}

/**
 * Flattens the nested places into three lists once, when the module loads.
 */
const placeLists: Readonly<Record<string, readonly Entry[]>> = (() => {
  // The order of the keys is the order of the levels, since add takes them from Object.keys.
  const lists: Record<string, Entry[]> = { Country: [], State: [], City: [] };
  const add = (level: readonly string[], entries: typeof places, PerentID: number) => {
    const [name, ...below] = level;
    // Ends the descent once the levels are used up; anything nested below a city is ignored.
    if (!name) return;
    for (const [Name, children] of Object.entries(entries)) {
      // push returns the new length, which is the Id just given, and the children receive it as
      // their parent. Ids run on across parents: if the first country has two states, the first
      // state of the second country is number 3 with PerentID 2.
      const Id = (lists[name] ??= []).push({ Id: lists[name].length + 1, Name, PerentID });
      add(below, children, Id);
    }
  };
  add(Object.keys(lists), places, 0);
  return lists;
})();
