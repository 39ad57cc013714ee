import { inject, Service } from '@angular/core';
import { sha256 } from '@noble/hashes/sha2.js';
import { firstValueFrom, type Observable, ReplaySubject } from 'rxjs';
import { Platform, Windows } from '../../device';
import { environment } from '../../environments/environment';
import { bytesOfText, toBase64 } from '../../wire/base64';
import { guid } from '../../wire/random';
import { ApiService } from '../api/apiservice';
import { AppBase } from '../appbase';
import type { SettingKey } from '../model/settingkey';
import { OutsidePage } from './outsidepage';
import {
  authorizeUrl,
  type ProviderName,
  type SocialAttempt,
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
    const verifier = codeVerifier();
    const attempt = this.newAttempt(socialProviders[name], verifier);
    const answer = await (this.platform.isPhone ? this.askOnPhone(attempt) : this.askInWindow(attempt));
    if (!answer) return undefined;
    if (answer.state !== attempt.state) throw new Error('NOTYOURSIGNIN');
    if (!answer.code) throw new Error(answer.error || 'UNABLETOFETCHTOKEN');
    return this.exchange(answer.code, verifier, attempt);
  }

  private newAttempt(known: SocialProvider, verifier: string): SocialAttempt {
    const setting = (key: SettingKey) => this._base._appSessionObject.domainSetting(key)[0].SwitchValue;
    const inDirectory = (address: string) => address.replace('{directory}', setting('txtAzureADTenantId'));
    const home = this.platform.isPhone ? environment.appDomainbaseURL : `${location.origin}/`;
    return {
      provider: { ...known, authorize: inDirectory(known.authorize), token: inDirectory(known.token) },
      clientId: setting(known.clientId),
      redirectUri: `${home}approot/sharecode`,
      state: guid(),
      challenge: known.hasChallenge ? codeChallenge(verifier) : '',
    };
  }

  private askInWindow(attempt: SocialAttempt): Promise<Answer | undefined> {
    const page = this.windows.openPage('SSO', 'popup,width=600,height=700');
    if (!page) throw new Error('Please disable your pop-up blocker and try again.');
    page.show(authorizeUrl(attempt));
    return new Promise((resolve) => {
      window.oAuthResponse = (code, error, description, state) => {
        page.close();
        resolve({ code, error: description || error, state });
      };
      void page.closed.then(() => resolve(undefined));
    });
  }

  private async askOnPhone(attempt: SocialAttempt): Promise<Answer | undefined> {
    const isReturn = (address: string) =>
      address.startsWith(attempt.redirectUri) && /[?#&](code|error)=/.test(address);
    const returned = await this.outsidePage.visit(authorizeUrl(attempt), isReturn).catch(() => {
      throw new Error(attempt.provider.unreachable);
    });
    return returned === undefined ? undefined : answerIn(returned);
  }

  private async exchange(code: string, verifier: string, attempt: SocialAttempt): Promise<SocialUserRecord> {
    const { provider, clientId, redirectUri, challenge } = attempt;
    const reply = this._apiService.postExternal<string>(`${this._apiService.url}/${provider.exchange}`, {
      code,
      client_id: clientId,
      redirect_uri: redirectUri,
      grant_type: 'authorization_code',
      adfsTokenUri: provider.token,
      deviceID: this._apiService.DomainID + (challenge && `~${verifier}`),
    });
    try {
      const user = provider.read(await firstValueFrom(reply));
      if (user.email) return user;
    } catch {
      // The server could not find out, or says it in another way.
    }
    throw new Error('UNABLETOFETCHTOKEN');
  }
}

/** Microsoft answers behind a "#". */
function answerIn(address: string): Answer {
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
