import { environment } from '../../environments/environment';
import { guid } from '../../wire/random';
import { queryOf } from '../api/queryof';
import type { SettingKey } from '../model/settingkey';

/** A learner as an outside account describes them. */
export interface SocialUserRecord {
  readonly provider: string;
  readonly email: string;
  readonly id: string;
  readonly name: string;
  readonly firstName: string;
  readonly lastName?: string;
  readonly idToken?: string;
}

export interface SocialProvider {
  /** Tenant setting that names this academy to the provider. */
  readonly clientId: SettingKey;
  /** Where the learner signs in, and where the server then asks who it was. */
  readonly authorize: string;
  readonly token: string;
  /** The server's call that asks. */
  readonly exchange: string;
  /** Says that the page does not open, as a translation key. */
  readonly unreachable: string;
  readonly query: Readonly<Record<string, string>>;
  /** Where the provider wants to be told twice where it leads back to. */
  readonly namesResource?: true;
  /** The provider binds its answer to a secret of this page. */
  readonly hasChallenge?: true;
  /** What the server learnt. Throws when that is nobody. */
  readonly read: (reply: string) => SocialUserRecord;
}

/** `{directory}` in an address stands for the tenant's own directory. */
export const socialProviders = {
  LinkedIn: {
    clientId: 'txtLinkedInClientID',
    authorize: `${environment.linkedInUrl}/oauth/v2/authorization`,
    token: `${environment.linkedInUrl}/oauth/v2/accessToken`,
    exchange: 'v1/token/oauth/linkedIn',
    unreachable: 'Error occured while opening the Linkedin page',
    query: { response_type: 'code', scope: 'r_liteprofile r_emailaddress w_member_social' },
    namesResource: true,
    read: (reply) => {
      const [profile, mail, idToken] = reply.split('seprator');
      const { id, localizedFirstName: firstName, localizedLastName: lastName } = JSON.parse(profile);
      const email = JSON.parse(mail).elements[0]['handle~'].emailAddress;
      const name = [firstName, lastName].filter(Boolean).join(' ');
      return { provider: 'LINKEDIN', email, id, name, firstName, lastName, idToken };
    },
  },
  Microsoft: {
    clientId: 'txtAzureADClientId',
    authorize: `${environment.microsoftUrl}/{directory}/oauth2/v2.0/authorize`,
    token: `${environment.microsoftUrl}/{directory}/oauth2/v2.0/token`,
    exchange: 'v1/token/oauth/microsoft',
    unreachable: 'Error occured while opening the Microsoft page',
    query: {
      response_type: 'code id_token',
      scope: 'openid profile email user.read OnlineMeetings.ReadWrite',
      response_mode: 'fragment',
    },
    hasChallenge: true,
    read: (reply) => {
      const { name, email, upn, given_name: firstName } = JSON.parse(reply);
      return { provider: 'MICROSOFT', email: email || upn, id: upn, name, firstName };
    },
  },
  Zoom: {
    clientId: 'txtZoomClientID',
    authorize: `${environment.zoomUrl}/oauth/authorize`,
    token: `${environment.zoomUrl}/oauth/token`,
    exchange: 'v1/token/oauth/zoom',
    unreachable: 'Error occured while opening the Zoom Login page',
    query: { response_type: 'code' },
    // It names nobody.
    read: (reply) => {
      const said = /loggedin/i.test(reply) ? 'loggedin' : 'notloggedin';
      return { provider: 'Zoom', email: said, id: said, name: said, firstName: said };
    },
  },
} as const satisfies Readonly<Record<string, SocialProvider>>;

export type ProviderName = keyof typeof socialProviders;

/** One attempt to sign in. */
export interface SocialAttempt {
  readonly provider: SocialProvider;
  readonly clientId: string;
  readonly redirectUri: string;
  /** What the answer must bring back. */
  readonly state: string;
  readonly challenge: string;
}

export function authorizeUrl({ provider, clientId, redirectUri, state, challenge }: SocialAttempt): string {
  const { response_type, ...others } = provider.query;
  return (
    provider.authorize +
    queryOf({
      response_type,
      client_id: clientId,
      ...(provider.namesResource && { resource: redirectUri }),
      redirect_uri: redirectUri,
      state,
      ...others,
      ...(challenge && { code_challenge: challenge, code_challenge_method: 'S256', nonce: guid() }),
    })
  );
}
