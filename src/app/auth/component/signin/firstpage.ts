import { inject, Injector, Service } from '@angular/core';
import { Router } from '@angular/router';
import { environment } from '../../../../environments/environment';
import { AppBase } from '../../../appbase';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { HomeModule } from '../../../appservices/homemodule';
import { MultiTenancy } from '../../../appservices/multitenancy';
import { loadPart } from '../../../appservices/parts';
import type { LoginResponse } from '../../../model/loginresponse';

const DEEP_LINK = 'deeplinkReturnURL';

/** Where a learner goes first after signing in. The operations give false when the page could not be opened. */
@Service()
export class FirstPage {
  private readonly _base = inject(AppBase);
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly homeModule = inject(HomeModule);
  private readonly router = inject(Router);
  private readonly injector = inject(Injector);

  /** Learners who owe the tenant an answer about themselves give it first. */
  async open(reply: LoginResponse): Promise<boolean> {
    const { returnUrl } = this.router.parseUrl(this.router.url).queryParams;
    // Whom a missing page has sent here does not wait on the sign-in screen for what comes next.
    if (returnUrl === '/404') await this._base._navigation.navigate([this.startPage()]);
    const [asks] = await this._base._appSessionObject.getDomainSetting('rbtMissingInfoPopUp');
    if (asks.SwitchValue.toLowerCase() === 'yes' && this._base._commonService.isOnLine()) {
      const { MasterDataService } = await loadPart(() => import('../../masterdataservice'));
      if (await this.injector.get(MasterDataService).checkMandatoryLength(reply))
        return this._base._navigation.navigate(['/masterdata']);
    }
    return this.redirectToModule();
  }

  /** The page for which somebody had to sign in, or else the first one. It never leads to another site. */
  async openAsked(address = ''): Promise<boolean> {
    const isPage = /[^/]/.test(address) && !isOutside(address) && !/(^|\/)404([/?#]|$)/.test(address);
    return isPage ? this.router.navigateByUrl(address) : this.redirectToModule();
  }

  async redirectToModule(): Promise<boolean> {
    const { _navigation } = this._base;
    if (environment.isSandbox) return _navigation.navigate(['/vorode']);
    const deepLink = this.takeDeepLink();
    if (deepLink) return _navigation.navigate(deepLink);
    if (this._multiTenancy.rbtInterface === 'LXP') return _navigation.navigate([this.startPage()]);
    const current = await this.homeModule.current().catch(() => undefined);
    return _navigation.navigate([current ?? (await this.homeModule.stored()) ?? this.startPage()]);
  }

  /** The learner experience has a home of its own, or leads back to the cart that asked for the sign-in. */
  private startPage(): string {
    const { currentDomainModel, rbtInterface } = this._multiTenancy;
    const cart = this._base.session(enAppSession.isFromCart);
    return rbtInterface === 'LXP' ? currentDomainModel + (cart || '/home') : '/index';
  }

  /** The page that a link asked for before the learner had signed in; good for one time. */
  private takeDeepLink(): string[] | undefined {
    const { _encryptedStorage } = this._base;
    const link = parsed(String(_encryptedStorage.read(DEEP_LINK) ?? ''));
    if (!Array.isArray(link) || link.length === 0) return undefined;
    _encryptedStorage.remove(DEEP_LINK);
    return link.map(String);
  }
}

/** Whether an address would leave this site. */
export function isOutside(address: string): boolean {
  try {
    return new URL(address, location.origin).origin !== location.origin;
  } catch {
    return true;
  }
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
