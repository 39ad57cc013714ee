import type { FastifyInstance } from 'fastify';
import { encryptField } from '../../src/wire/ciphers.ts';
import { open, Refusal, signed, withKey, type Call, type Calls } from '../calls.ts';
import { withoutPassword } from '../identity.ts';
import type { Example } from '../seed/example.ts';
import { newcomers } from '../seed/newcomers.ts';
import { findLearner, nextNumber, tenantOfHost, type Learner, type Tenant, type World } from '../world.ts';
import { grant, redeem } from './grants.ts';
import { replyToNamed, secretOf, sessionKey } from './signin.ts';
import { readToken, signToken } from './tokens.ts';

/** A link by which another system hands somebody over, made when it is followed. */
type Link = {
  readonly text: string;
  /** Names its organisation. */
  readonly host: string;
  readonly link: (world: World, tenant: Tenant) => string | Promise<string>;
};

const northlight = 'northlight.example';
const harbour = 'harbour.example';
const astrid = 'astrid.holm';
const base64 = (text: string) => encodeURIComponent(Buffer.from(text).toString('base64'));

type DeepLink = { readonly userCode: string; readonly URL: string; readonly values: readonly string[] };
const toCourse = (userCode: string): DeepLink => ({
  userCode,
  URL: 'b2b/vorode/courses/{{Param1}}/details/{{Param2}}',
  values: ['3', '302'],
});

const linkKey = (world: World, sso: string) => encodeURIComponent(grant(world, { sso }));

const tokenFor = (email: string, signer: 'portal' | 'stranger' = 'portal', aud = 'academy', minutes = 5) =>
  signToken({ email, aud }, signer, minutes).then((token) => `/jwtauthenticate?token=${token}`);

const links: Readonly<Record<string, Link>> = {
  sso: {
    text: 'Portal link: signs Astrid in',
    host: northlight,
    link: (world) => `/sso/${linkKey(world, astrid)}`,
  },
  'sso-page': {
    text: 'Portal link to a page of its own',
    host: harbour,
    link: (world) => `/sso/${linkKey(world, 'nadia.ferreira')}?retunURL=${base64('library')}`,
  },
  'sso-elsewhere': {
    text: 'Portal link that would lead to another site',
    host: harbour,
    link: (world) =>
      `/sso/${linkKey(world, 'nadia.ferreira')}?retunURL=${base64('https://elsewhere.example/')}`,
  },
  'sso-used': { text: 'Portal link that was used before', host: northlight, link: () => '/sso/used-before' },
  'sso-admin': {
    text: 'Portal link to the administration',
    host: harbour,
    link: (world) => `/b2cadminsso/${linkKey(world, 'leena.koskinen')}`,
  },
  employee: {
    text: 'Employee code, ciphered',
    host: northlight,
    link: (_world, tenant) =>
      `/sso?encResponse=${encodeURIComponent(encryptField(astrid, sessionKey(tenant)))}`,
  },
  'employee-plain': { text: 'Employee code', host: northlight, link: () => `/sso?empcode=${base64(astrid)}` },
  deeplink: {
    text: 'Link to a course that signs Astrid in',
    host: northlight,
    link: (world) => `/deeplinkurl/${newDeepLink(world, toCourse(astrid))}`,
  },
  'deeplink-signin': {
    text: 'Link to a course that asks Nadia to sign in first',
    host: harbour,
    link: (world) => `/deeplinkurl/${newDeepLink(world, toCourse('nadia.ferreira'))}`,
  },
  'deeplink-used': {
    text: 'Link to a course that was used before',
    host: northlight,
    link: () => '/deeplinkurl/used-before',
  },
  token: {
    text: 'Signed token of the portal: signs Astrid in',
    host: northlight,
    link: () => tokenFor('astrid.holm@northlight.example'),
  },
  'token-advisor': {
    text: 'Signed token of an advisor without an account (EUIN E100201, or one that nobody has)',
    host: northlight,
    link: () => tokenFor('signe.dahl@northlight.example'),
  },
  'token-newcomer': {
    text: 'Signed token of a newcomer whose first name is missing',
    host: northlight,
    link: () => tokenFor('emil.strand@northlight.example'),
  },
  'token-nobody': {
    text: 'Signed token of somebody in no record',
    host: northlight,
    link: () => tokenFor('nobody.yet@northlight.example'),
  },
  'token-expired': {
    text: 'Signed token that has expired',
    host: northlight,
    link: () => tokenFor('astrid.holm@northlight.example', 'portal', 'academy', -5),
  },
  'token-forged': {
    text: 'Token signed by somebody else',
    host: northlight,
    link: () => tokenFor('astrid.holm@northlight.example', 'stranger'),
  },
  'token-astray': {
    text: 'Signed token for another client',
    host: northlight,
    link: () => tokenFor('astrid.holm@northlight.example', 'portal', 'payroll'),
  },
};

export const handOverExamples: readonly Example[] = Object.entries(links).map(([name, { host, text }]) => ({
  host,
  path: `/__dev/arrive/${name}`,
  about: text,
}));

/** Follows one of the links, as people do in a portal or a mail. */
export function addHandOvers(app: FastifyInstance, world: World): void {
  app.get<{ Params: { name: string } }>('/__dev/arrive/:name', async ({ host, params }, reply) => {
    const followed = links[params.name];
    return followed
      ? reply.redirect(await followed.link(world, tenantOfHost(world, host) as Tenant))
      : reply.code(404).send({ Message: `There is no link "${params.name}".` });
  });
}

/** It holds until it is used, and counts as used when the client says so. */
function newDeepLink(world: World, link: DeepLink): string {
  const id = `${nextNumber(world)}+/=`;
  world.notes.set(`deeplink/${id}`, link);
  return encodeURIComponent(id);
}

function handedOver(call: Call): Learner | undefined {
  const found = redeem<{ sso?: string }>(call.world, call.body.text('uniqueID'));
  return found?.sso ? findLearner(call.world, call.tenant, found.sso) : undefined;
}

export const handOverCalls: Calls = {
  'POST v1/token/sso/login': open((call) => {
    const learner = handedOver(call);
    if (!learner) return { Message: 'This link has been used before.' };
    const reply = replyToNamed(call.tenant, learner);
    const isPlain = call.tenant.settings['rbtEncryptionTechnique'] === 'MD5';
    return isPlain && 'userSSOKey' in reply ? { ...reply, userSSOKey: learner.password } : reply;
  }),
  /** The newer form: a row for each field of the user. */
  'POST v1/token/sso/V10_SSO_Login': open((call) => {
    const learner = handedOver(call);
    if (!learner) return { Message: 'USERANDPASSWORDINCORRECT', FieldValues: [], UserMasters: [] };
    const reply = replyToNamed(call.tenant, learner);
    if (!('UserCode' in reply)) return { ...reply, FieldValues: [], UserMasters: [] };
    call.world.notes.set(withoutPassword(learner), true);
    const values = {
      'Email ID': learner.email,
      'Mobile Number': learner.mobile ?? '',
      'Full Name': reply.full_name,
      User_Code: learner.userCode,
      // Some servers cipher it: nothing can be signed with that.
      Password: encryptField(learner.password, secretOf(call.tenant).slice(0, 16)),
    };
    return {
      Message: 'LOGIN',
      FieldValues: Object.entries(values).map(([userFieldName, userFieldStartValue]) => ({
        Ref_User_ID: learner.id,
        userAccessLevel: 'User',
        userFieldName,
        userFieldCode: userFieldName.replaceAll(' ', '').toUpperCase(),
        userFieldStartValue,
      })),
      UserMasters: reply.UserMasters.map((master) => ({
        ...master,
        UserMaster: master.UserMaster_Name,
        UserMasterData: master.UserMasterData_Name,
      })),
    };
  }),
  'GET v1/token/sso/generate': withKey(({ world }) => ({
    responseData: grant(world, { employeeCode: true }, 1),
    responseMessge: '',
  })),
  'POST v1/token/sso/validate': withKey(({ world, tenant, body, host }) => {
    const isToken = !!redeem<{ employeeCode?: true }>(world, body.text('tokenString'))?.employeeCode;
    const learner = isToken && findLearner(world, tenant, body.text('userCode'));
    return learner
      ? { responseData: `http://${host}/sso/${linkKey(world, learner.userCode)}`, responseMessge: '' }
      : { responseData: 'Error', responseMessge: 'Nobody in the academy has this employee code.' };
  }),
  'POST v1/token/sso/login/mobile': withKey(({ world, tenant, body }) =>
    replyToNamed(tenant, findLearner(world, tenant, body.text('emailID'))),
  ),

  'POST v1/token/deeplinkurl': withKey(({ world, body }) => {
    const link = world.notes.get(`deeplink/${body.text('uniqueID')}`) as DeepLink | undefined;
    if (!link) return { ResponseType: 'Expired' };
    const parameters = link.values.map((value, index) => [`Param${index + 1}`, value]);
    return {
      ResponseType: 'Success',
      UserCode: link.userCode,
      URL: link.URL,
      ...Object.fromEntries(parameters),
    };
  }),
  'POST v1/token/sso/login/deeplink': withKey(({ world, tenant, body }) =>
    replyToNamed(tenant, findLearner(world, tenant, body.text('emailID'))),
  ),
  'POST v1/token/deeplink/Status/update': withKey(({ world, body }) => {
    world.notes.delete(`deeplink/${body.text('uniqueID')}`);
  }),

  'POST v1/token/sso/login/jwt': withKey(async ({ body }) => {
    try {
      const { email } = await readToken(body.text('token'), 'portal', 'academy');
      const { userType = 'I', distributorId = '' } = newcomers.find((one) => one.email === email) ?? {};
      return { statusMessage: 'success', emailID: email, distributorId, userType };
    } catch (failure) {
      return {
        statusMessage: reasons[(failure as { code?: string }).code ?? ''] ?? 'This sign-in is not valid.',
      };
    }
  }),
  /** Advisors name the EUIN of their account. */
  'POST v1/B2CUser/SSO/Signin': withKey(({ world, tenant, body }) => {
    const learner = findLearner(world, tenant, body.text('UserCode'));
    if (!learner) return { Message: 'User Login Failed. Please Check Username and Password.' };
    const euin = world.notes.get(`euin/${learner.id}`);
    if (euin && body.text('EUIN') !== euin) return { Message: 'Please Enter EUIN.' };
    return replyToNamed(tenant, learner);
  }),
  'POST v1/B2CUser/getReferenceData': withKey(({ body }) => {
    const email = body.text('email');
    const rows = newcomers.find((one) => one.email === email)?.rows ?? [];
    return rows.map((row) => ({
      ...row,
      User_Email: email,
      User_Code: email,
      User_Type: body.text('userType'),
    }));
  }),
  'POST v1/B2CUser/Registration': signed(({ world, tenant, body }) => {
    const userCode = body.text('EmailID').toLowerCase();
    if (!userCode || !body.text('FirstName'))
      throw new Refusal(400, 'A name and an e-mail address are needed.');
    if (findLearner(world, tenant, userCode)) return 'User already exists';
    const learner: Learner = {
      id: nextNumber(world),
      tenant: tenant.id,
      userCode,
      email: userCode,
      password: body.text('Password'),
      firstName: body.text('FirstName'),
      lastName: body.text('LastName'),
      about: 'Came with a token of the portal',
      passwordChanged: new Date().toISOString().replace('Z', ''),
    };
    world.learners.push(learner);
    world.notes.set(`euin/${learner.id}`, body.text('EUIN'));
    return 'User added successfully';
  }),
};

const reasons: Readonly<Record<string, string>> = {
  ERR_JWT_EXPIRED: 'This sign-in has expired. Open the academy from your portal again.',
  ERR_JWS_SIGNATURE_VERIFICATION_FAILED: 'This sign-in does not come from your portal.',
  ERR_JWT_CLAIM_VALIDATION_FAILED: 'This sign-in is meant for another service.',
};
