import { HttpParams } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { DeviceInfo } from '../../device';
import { environment } from '../../environments/environment';
import { guid } from '../../wire/random';
import { keyAuthorization } from '../../wire/signature';
import * as ApiConstant from '../api/apiconstant';
import { ApiService } from '../api/apiservice';
import { AppBase } from '../appbase';
import { enAppSession } from '../appsessionobjects/enappsession';

/** What the server must send back to this tab, so that nobody is signed in by an answer to somebody else. */
const STATE = 'ssoState';

type Claims = Readonly<Record<string, unknown>>;

export interface LmsSsoTokenReply {
  /** "Error", the token, or an address whose fifth part signs in. */
  readonly responseData: string;
  readonly responseMessge: string;
}

/** Lets the organisation's ADFS server say who the learner is, and the academy's own server accept employee codes. */
@Service()
export class ADFSTokenService {
  private readonly _apiService = inject(ApiService);
  private readonly _base = inject(AppBase);
  private readonly device = inject(DeviceInfo);

  /** Where the ADFS server sends the learner back to. */
  get callbackURL(): string {
    return `${(this._base.session(enAppSession.domainUrl) || location.origin).replace(/\/$/, '')}/home`;
  }

  private get host(): string {
    return this._base.session(enAppSession.adfsHostURL);
  }

  private get clientId(): string {
    return this._base.session(enAppSession.adfsClientID);
  }

  /** The server compares the addresses as they are written here. Each call makes the answer to an earlier one void. */
  getAuthorizeUrl(): string {
    const state = guid();
    sessionStorage.setItem(STATE, state);
    return `${this.host}/adfs/oauth2/authorize?response_type=code&client_id=${this.clientId}&resource=${this.callbackURL}&redirect_uri=${this.callbackURL}&state=${state}`;
  }

  /** Whether a phone's window shows the page to which the ADFS server sends the learner back. */
  isReturn(address: string): boolean {
    const { origin, pathname, searchParams } = new URL(address);
    const isOwn = origin === new URL(this.callbackURL).origin && /\/(home|redirect)/.test(pathname);
    return isOwn && (searchParams.has('code') || searchParams.has('error'));
  }

  /** Who came back from the ADFS server with this address, or what is in the way, as a text or its translation key. */
  async readReturn(address: string): Promise<{ readonly userCode: string } | { readonly problem: string }> {
    const values = new URL(address, location.origin).searchParams;
    const value = (name: string) => values.get(name) ?? '';
    const state = sessionStorage.getItem(STATE);
    sessionStorage.removeItem(STATE);
    if (!state || value('state') !== state) return { problem: 'NOTYOURSIGNIN' };
    if (value('error')) return { problem: value('error_description') || 'UNABLETOFETCHTOKEN' };
    const claims = await this.fetchClaims(value('code'));
    if (!claims) return { problem: 'UNABLETOFETCHTOKEN' };
    const userCode = userCodeOf(claims);
    return userCode ? { userCode } : { problem: 'Primary Claim parameter not defined in ADFS console' };
  }

  private async fetchClaims(code: string): Promise<Claims | null> {
    if (!code) return null;
    try {
      const reply = await firstValueFrom(this.fetchTokenUsingAuthCodeFlowMobile(code));
      return await this.validateAccessToken((JSON.parse(reply) as { access_token: string }).access_token);
    } catch {
      return null;
    }
  }

  /** The academy's server fetches the token. Its text is JSON. */
  fetchTokenUsingAuthCodeFlowMobile(code: string): Observable<string> {
    const form = new HttpParams({
      fromObject: {
        grant_type: 'authorization_code',
        client_id: this.clientId,
        code,
        redirect_uri: this.callbackURL,
        adfsTokenUri: `${this.host}/adfs/oauth2/token`,
        deviceID: String(this.device.serial ?? null),
      },
    });
    return this._apiService.postExternal(`${this._apiService.url}/v1/token/sso/adfs`, form);
  }

  /** The claims of a token that this organisation's ADFS server has made for this client and that still holds. */
  async validateAccessToken(token: string): Promise<Claims | null> {
    const { createRemoteJWKSet, jwtVerify } = await import('jose');
    const keys = createRemoteJWKSet(new URL(`${this.host}/adfs/discovery/keys`));
    const issuer = issuersOf(this.host);
    const expected = { issuer, audience: this.callbackURL, requiredClaims: ['exp'] };
    try {
      return (await jwtVerify(token, keys, expected)).payload;
    } catch {
      console.warn('Dropping unverified accessToken');
      return null;
    }
  }

  getLMSSSOToken(): Observable<LmsSsoTokenReply> {
    return this._apiService.getExternal(tokenCall('ssoGenerateToken'), this.withKey());
  }

  validateLMSSSOToken(tokenString: string, userCode: string): Observable<LmsSsoTokenReply> {
    const body = { tokenString, userCode, userType: 'adfs', browserDetails: navigator.userAgent };
    return this._apiService.postExternal(tokenCall('ssoValidateToken'), body, this.withKey());
  }

  private withKey() {
    const { apiId, apiSecretKey } = enAppSession;
    const key = keyAuthorization(this._base.session(apiId), this._base.session(apiSecretKey));
    return { headers: { Authorization: key } };
  }
}

const tokenCall = (name: 'ssoGenerateToken' | 'ssoValidateToken') =>
  `${environment.apibaseURL}api/${ApiConstant.loginModule[name]}`;

/** ADFS servers name themselves in access tokens by their trust identifier, which begins with "http://" on most. */
function issuersOf(host: string): string[] {
  const name = host.replace(/^https?:/, '');
  return ['http:', 'https:'].flatMap((protocol) =>
    ['/adfs', '/adfs/services/trust'].map((path) => protocol + name + path),
  );
}

/** ADFS servers name people by different claims. */
function userCodeOf(claims: Claims): string {
  const mail = String(claims['E-Mail-Addresses'] ?? '').toLowerCase();
  return String([claims['sub'], claims['email'], claims['Sub'], mail].find(Boolean) ?? '');
}
