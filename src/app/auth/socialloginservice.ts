import { inject, Service } from '@angular/core';
import { sha256 } from '@noble/hashes/sha2.js';
import { type Observable, ReplaySubject } from 'rxjs';
import { Platform, Windows } from '../../device';
import { environment } from '../../environments/environment';
import { bytesOfText, toBase64 } from '../../wire/base64';
import { guid } from '../../wire/random';
import { ApiService } from '../api/apiservice';
import { inTime } from '../api/intime';
import { queryOf } from '../api/queryof';
import { AppBase } from '../appbase';
import { OutsidePage } from './outsidepage';
import {
  type ProviderName,
  type SocialProvider,
  socialProviders,
  type SocialUserRecord,
} from './socialproviders';

declare global {
  interface Window {
    /** The page to which providers send the learner back gives their answer here. */
    oAuthResponse?: (code: string, error: string, description: string, state: string) => void;
  }
}

interface Answer {
  readonly code: string;
  readonly error: string;
  readonly state: string;
}

const NOBODY: SocialUserRecord = {
  idToken: '',
  name: '',
  email: '',
  id: '',
  firstName: '',
  provider: '',
  photoUrl: '',
  authToken: '',
  lastName: '',
  authorizationCode: '',
};

/** Lets an account of LinkedIn, Microsoft or Zoom say who the learner is. */
@Service()
export class SocialLoginService {
  private readonly _apiService = inject(ApiService);
  private readonly _base = inject(AppBase);
  private readonly outsidePage = inject(OutsidePage);
  private readonly platform = inject(Platform);
  private readonly windows = inject(Windows);
  private response = new ReplaySubject<SocialUserRecord>(1);

  /** Who signed in last. */
  user?: SocialUserRecord;
  loggedIn = false;

  /** Call it with the learner's click, or browsers block the window. What comes of it arrives in `signInResponse`. */
  signIn(provider: string): void {
    const response = (this.response = new ReplaySubject<SocialUserRecord>(1));
    if (!isKnown(provider)) return;
    this.ask(provider).then(
      (user) => {
        if (user) {
          this.user = user;
          this.loggedIn = user.email !== 'notloggedin';
          response.next(user);
        }
        response.complete();
      },
      (failure: Error) => response.error(failure.message),
    );
  }

  /**
   * The latest attempt: the learner's record, nothing when the learner closes the provider's page, or an error with a
   * text or its translation key.
   */
  signInResponse(): Observable<SocialUserRecord> {
    return this.response;
  }

  private async ask(name: ProviderName): Promise<SocialUserRecord | undefined> {
    const provider: SocialProvider = socialProviders[name];
    const clientId = this.setting(provider.clientId);
    const state = guid();
    const verifier = provider.hasChallenge ? codeVerifier() : '';
    const redirectUri = this.platform.isPhone
      ? `${environment.appDomainbaseURL}approot/sharecode`
      : `${location.origin}/approot/sharecode`;
    const { response_type, ...others } = provider.query;
    const query = {
      response_type,
      client_id: clientId,
      ...(name === 'LinkedIn' && { resource: redirectUri }),
      redirect_uri: redirectUri,
      state,
      ...others,
      ...(verifier && {
        code_challenge: codeChallenge(verifier),
        code_challenge_method: 'S256',
        nonce: guid(),
      }),
    };
    const url = this.inDirectory(provider.authorize) + queryOf(query);
    const answer = this.platform.isPhone
      ? await this.askOnPhone(url, redirectUri, provider.unreachable)
      : await this.askInWindow(url);
    if (!answer) return undefined;
    if (answer.state !== state) throw new Error('NOTYOURSIGNIN');
    if (!answer.code) throw new Error(answer.error || 'UNABLETOFETCHTOKEN');

    const request = this._apiService.postExternal<string>(`${this._apiService.url}/${provider.exchange}`, {
      code: answer.code,
      client_id: clientId,
      redirect_uri: redirectUri,
      grant_type: 'authorization_code',
      adfsTokenUri: this.inDirectory(provider.token),
      deviceID: this._apiService.DomainID + (verifier && `~${verifier}`),
    });
    try {
      return { ...NOBODY, ...provider.read(await inTime(request)) };
    } catch {
      throw new Error('UNABLETOFETCHTOKEN');
    }
  }

  private askInWindow(url: string): Promise<Answer | undefined> {
    const page = this.windows.openPage('SSO', 'popup,width=600,height=700');
    if (!page) throw new Error('Please disable your pop-up blocker and try again.');
    page.show(url);
    return new Promise((resolve) => {
      window.oAuthResponse = (code, error, description, state) => {
        page.close();
        resolve({ code, error: description || error, state });
      };
      void page.closed.then(() => resolve(undefined));
    });
  }

  private async askOnPhone(
    url: string,
    redirectUri: string,
    unreachable: string,
  ): Promise<Answer | undefined> {
    const returned = await this.outsidePage
      .visit(url, (address) => address.startsWith(redirectUri) && /[?#&](code|error)=/.test(address))
      .catch(() => {
        throw new Error(unreachable);
      });
    return returned === undefined ? undefined : returnedAnswer(returned);
  }

  private inDirectory(address: string): string {
    return address.replace('{directory}', this.setting('txtAzureADTenantId'));
  }

  private setting(key: string): string {
    return this._base._appSessionObject.domainSetting(key)[0].SwitchValue;
  }
}

/** Microsoft answers behind a "#". */
export function returnedAnswer(address: string): Answer {
  const values = new URL(address.replace('#', '?')).searchParams;
  const value = (name: string) => values.get(name) ?? '';
  return { code: value('code'), error: value('error_description') || value('error'), state: value('state') };
}

const isKnown = (provider: string): provider is ProviderName => Object.hasOwn(socialProviders, provider);

const SIGNS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._';

function codeVerifier(): string {
  return Array.from(crypto.getRandomValues(new Uint32Array(128)), (draw) => SIGNS[draw % SIGNS.length]).join(
    '',
  );
}

export const codeChallenge = (verifier: string): string =>
  toBase64(sha256(bytesOfText(verifier)))
    .replaceAll('=', '')
    .replaceAll('+', '-')
    .replaceAll('/', '_');
