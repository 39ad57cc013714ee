import { Component, DestroyRef, inject, type OnInit, output, signal } from '@angular/core';
import { Router } from '@angular/router';
import { lastValueFrom } from 'rxjs';
import { environment } from '../../../../environments/environment';
import { AppBaseComponent } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { Icon } from '../../../icon';
import type { SettingKey } from '../../../model/settingkey';
import { SamlAuthService } from '../../samlauthservice';
import { SocialLoginService } from '../../socialloginservice';
import type { ProviderName } from '../../socialproviders';
import { FirstPage } from './firstpage';
import { NamedSignIn } from './namedsignin';
import { isSet, signInSettings } from './settings';

interface Way {
  readonly caption: string;
  /** Gives what is in the way. */
  readonly start: () => Promise<string | undefined>;
}

/** Below the sign-in form: other systems that may say who the learner is, as far as the organisation offers them. */
@Component({
  selector: 'app-other-ways',
  imports: [Icon, MultilingualModule],
  providers: [SamlAuthService],
  template: `
    <span class="or">{{ (isForEmployees ? 'LOGINAS' : 'OR') | translate }}</span>
    @for (way of ways; track way) {
      <button class="btn btn--big btn--wide" type="button" (click)="follow(way)">
        @if (running()?.way === way) {
          <span class="spinner" aria-hidden="true"></span>
        } @else {
          <app-icon name="key" />
        }
        {{ way.caption | translate }}
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-4);
    }

    .btn {
      white-space: normal;
    }

    .or {
      display: flex;
      gap: var(--space-3);
      align-items: center;
      color: var(--ink-soft);
      font-size: var(--text-s);

      &::before,
      &::after {
        flex: 1;
        border-block-start: 1px solid var(--line);
        content: '';
      }
    }
  `,
})
export class OtherWays extends AppBaseComponent implements OnInit {
  private readonly _samlAuth = inject(SamlAuthService);
  private readonly _socialLoginService = inject(SocialLoginService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly firstPage = inject(FirstPage);
  private readonly named = inject(NamedSignIn);
  private readonly router = inject(Router);

  /** Older messages no longer count. */
  readonly started = output();
  /** What is in the way, as a text or its translation key. */
  readonly refused = output<string>();

  protected readonly isForEmployees = signInSettings(this._base._appSessionObject).isForEmployees;
  private readonly ownCaption = this.isForEmployees ? 'EMPLOYEE' : 'SIGNINWITHORGANISATION';
  protected readonly ways = this.offered();
  protected readonly running = signal<{ readonly way: Way } | undefined>(undefined);

  ngOnInit(): void {
    const home = this._base.session(enAppSession.domainUrl);
    const own = this.ways.find(({ caption }) => caption === this.ownCaption);
    if (own && environment.samlHosts.some((host) => home.includes(`//${host}`))) void this.follow(own);
  }

  /** A click ends the attempt before: its window may lie behind this one, out of the learner's sight. */
  protected async follow(way: Way): Promise<void> {
    const attempt = { way };
    this.running.set(attempt);
    this.started.emit();
    const problem = await way.start();
    if (this.destroyRef.destroyed || this.running() !== attempt) return;
    this.running.set(undefined);
    if (problem) this.refused.emit(problem);
  }

  private offered(): Way[] {
    const text = (key: SettingKey) => this._base._appSessionObject.domainSetting(key)[0].SwitchValue;
    const isYes = (key: SettingKey) => text(key).toUpperCase() === 'YES';
    const list = (key: SettingKey) =>
      text(key)
        .split(',')
        .map((entry) => entry.trim());
    const ways: Way[] = [];
    if (isYes('rbtADFSSSO')) {
      const hosts = list('txtADFSHostUrl').map((host) => host.replace(/\/+$/, ''));
      const clients = list('txtSSOAPPID');
      list('txtADFSButtonName').forEach((caption, at) => {
        const start = () => this.RedirectToADFSServer(hosts[at], clients[at]);
        if (caption || hosts[at]) ways.push({ caption: caption || 'SIGNINWITHORGANISATION', start });
      });
    }
    if (isYes('rbtSAMLSSO'))
      ways.push({ caption: this.ownCaption, start: () => this.redirectToSAMLServer() });
    if (isYes('rbtIsAzureADAuthentication'))
      ways.push({ caption: 'SIGNINWITHMICROSOFT', start: () => this.signExt('Microsoft') });
    if (isSet(text('txtLinkedInClientID')))
      ways.push({ caption: 'SIGNINWITHLINKEDIN', start: () => this.signExt('LinkedIn') });
    return ways;
  }

  private async RedirectToADFSServer(host?: string, clientId?: string): Promise<string | undefined> {
    if (!host)
      return 'ADFS Host URL is not defined in domain management, Kindly contact System administrator';
    if (!clientId)
      return 'Client ID is not defined in domain management, Kindly contact System administrator';
    this._base._encryptedStorage.set(enAppSession.adfsHostURL, host);
    this._base._encryptedStorage.set(enAppSession.adfsClientID, clientId);
    await this._base._navigation.navigate(['/initiatesso']);
    return undefined;
  }

  private async redirectToSAMLServer(): Promise<string | undefined> {
    try {
      const isKnown = await this._samlAuth.authenticateUser(this._base.session(enAppSession.domainUrl));
      return isKnown ? await this.signInLMS(this._samlAuth.userCode) : undefined;
    } catch {
      return this._samlAuth.statusMessage || 'TECHNICALISSUE';
    }
  }

  private async signExt(provider: ProviderName): Promise<string | undefined> {
    this._socialLoginService.signIn(provider);
    try {
      const user = await lastValueFrom(this._socialLoginService.signInResponse(), {
        defaultValue: undefined,
      });
      return user && this._socialLoginService.loggedIn ? await this.signInLMS(user.email) : undefined;
    } catch (reason) {
      return String(reason);
    }
  }

  private async signInLMS(emailID: string): Promise<string | undefined> {
    const { returnUrl } = this.router.parseUrl(this.router.url).queryParams;
    return this.named.signInLMS(emailID, {
      form: this.destroyRef,
      place: { module: 'ADFS SSO', component: 'ADFSTOKEN.component', step: 'initialize' },
      onward: () => this.firstPage.openAsked(returnUrl),
    });
  }
}
