import { environment } from '../../environments/environment';

/** A learner as an outside account describes them. */
export interface SocialUserRecord {
  readonly idToken: string;
  readonly name: string;
  readonly email: string;
  readonly id: string;
  readonly firstName: string;
  readonly provider: string;
  readonly photoUrl: string;
  readonly authToken: string;
  readonly lastName: string;
  readonly authorizationCode: string;
}

export interface SocialProvider {
  /** Tenant setting that names this academy to the provider. */
  readonly clientId: string;
  /** Paths of the page on which the learner signs in, and of the call by which the server then asks who it was. */
  readonly authorize: string;
  readonly token: string;
  readonly exchange: string;
  readonly query: Readonly<Record<string, string>>;
  /** Says that the page does not open, as a translation key. */
  readonly unreachable: string;
  /** The provider binds the answer to a secret of this page. */
  readonly hasChallenge?: true;
  /** What the server learnt. Throws when that is nobody. */
  readonly read: (reply: string) => Partial<SocialUserRecord>;
}

export const socialProviders = {
  LinkedIn: {
    clientId: 'txtLinkedInClientID',
    authorize: `${environment.linkedInUrl}/oauth/v2/authorization`,
    token: `${environment.linkedInUrl}/oauth/v2/accessToken`,
    exchange: 'v1/token/oauth/linkedIn',
    unreachable: 'Error occured while opening the Linkedin page',
    query: { response_type: 'code', scope: 'r_liteprofile r_emailaddress w_member_social' },
    read: (reply) => {
      const [profile, mail, idToken] = reply.split('seprator');
      const { id, localizedFirstName: firstName, localizedLastName: lastName } = JSON.parse(profile);
      const email = JSON.parse(mail).elements[0]['handle~'].emailAddress;
      const name = [firstName, lastName].filter(Boolean).join(' ');
      return { idToken, name, email, id, firstName, lastName, provider: 'LINKEDIN' };
    },
  },
  /** `{directory}` stands for the tenant's own directory. */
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
      return { name, email: email || upn, id: upn, firstName, provider: 'MICROSOFT' };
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
      return { name: said, email: said, id: said, firstName: said, provider: 'Zoom' };
    },
  },
} as const satisfies Readonly<Record<string, SocialProvider>>;

export type ProviderName = keyof typeof socialProviders;
