import { inject, Service } from '@angular/core';
import { type ActivatedRouteSnapshot, Router, type RouterStateSnapshot } from '@angular/router';
import { Platform } from '../../device';
import { percentDecoded } from '../../wire/escapes';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession } from '../appsessionobjects/enappsession';
import { kept } from '../appsessionobjects/kept';
import { HomeModule } from '../appservices/homemodule';
import { MultiTenancy } from '../appservices/multitenancy';
import { CommonService } from '../common/common';
import { Fingerprint } from '../common/fingerprint';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';

/** Where visitors and learners go instead of the page that is not theirs; known once the tenant is. */
@Service()
class Doors {
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly _appSessionObject = inject(AppSessionObject);
  readonly router = inject(Router);

  get isSignedIn(): boolean {
    return this._appSessionObject.isSignedIn();
  }

  get model(): string {
    return this._multiTenancy.currentDomainModel;
  }

  /** Organisations with a single module have none. */
  get hasMenu(): boolean {
    return this._multiTenancy.isCompleteVersion !== 'no';
  }

  get hasTenant(): boolean {
    return this._multiTenancy.hasStoredTenant();
  }

  async tenantKnown(): Promise<void> {
    while (!this.model) await new Promise((done) => setTimeout(done, 10));
  }
}

/** Lets learners into the signed-in area and shows everybody else the way in. */
@Service()
export class AuthGuard {
  private readonly doors = inject(Doors);
  private readonly _encryptedStorage = inject(EncryptedStorage);

  canActivate(_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): boolean {
    if (this.doors.isSignedIn) return true;
    void this.sendAway(url);
    return false;
  }

  canActivateChild(route: ActivatedRouteSnapshot, state: RouterStateSnapshot): boolean {
    return this.canActivate(route, state);
  }

  private async sendAway(url: string): Promise<void> {
    await this.doors.tenantKnown();
    const { router, model, hasTenant } = this.doors;
    // The browser's data were cleared while the page was open: only a new start brings back what the sign-in needs.
    if (!hasTenant) return location.assign(url);
    const asked = percentDecoded(url);
    if (model === 'b2c') {
      const returnUrl = asked === '/b2b/index' ? '/b2c/index' : asked;
      kept.set('b2creturnurl', this._encryptedStorage.encrypt(returnUrl));
      await router.navigate(['/b2chome'], { queryParams: { returnUrl: encodeURI(returnUrl) } });
    } else if (model === 'coaching') {
      await router.navigate(['/', model, 'splash'], { queryParams: { returnUrl: '/coaching/index' } });
    } else {
      await router.navigate(['/login'], { queryParams: { returnUrl: asked, q: 'redirect' } });
    }
  }
}

/** Shows the entry pages to visitors only; a learner who is signed in goes on to the home module. */
@Service()
export class AppGuard {
  private readonly fingerprint = inject(Fingerprint);
  private readonly doors = inject(Doors);
  private readonly homeModule = inject(HomeModule);
  private readonly platform = inject(Platform);
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _commonService = inject(CommonService);

  canActivate(_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): boolean {
    if (!this.doors.isSignedIn) return this.admitVisitor(percentDecoded(url));
    void this.sendHome();
    return false;
  }

  canActivateChild(_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): boolean {
    if (!this.doors.isSignedIn) return this.admitVisitor(percentDecoded(url));
    void this.doors.tenantKnown().then(() => this.doors.router.navigate(['/', this.doors.model, 'index']));
    return false;
  }

  /** The path of the learner's first module; it begins with "/". */
  async getDefaultUrl(): Promise<string> {
    return (await this.homeModule.path()) ?? '/index';
  }

  private admitVisitor(asked: string): boolean {
    const isInvited = asked.includes('q=redirect');
    void this.sendToSignIn(asked, isInvited);
    return isInvited;
  }

  private async sendToSignIn(asked: string, isInvited: boolean): Promise<void> {
    await this.doors.tenantKnown();
    const { router, model } = this.doors;
    if (model === 'b2c') {
      if (asked !== '/b2chome') await router.navigate(['/b2chome']);
    } else if (model === 'coaching') {
      await router.navigate(['/', model, 'splash']);
    } else if (!isInvited) {
      const [, fragment] = asked.split('#'); // "signup" opens the form for new accounts
      await router.navigate(['/login'], { queryParams: { q: 'redirect' }, fragment });
    }
  }

  private async sendHome(): Promise<void> {
    const asksForFinger =
      this.platform.isPhone &&
      this._appSessionObject.text(enAppSession.IsAutoLoginbyfingerprintAllow) === 'true';
    if (asksForFinger && !(await this.isTheLearner())) return this.platform.exitApp();
    await this.doors.tenantKnown();
    await this.doors.router.navigate(['/', this.doors.model, this.startPage()]);
  }

  /** A phone without a reader lets the learner in; a finger that is not the learner's does not. */
  private async isTheLearner(): Promise<boolean> {
    try {
      await this.fingerprint.loginbyfingerprint();
      return true;
    } catch (answer) {
      return answer === 'Fingerprint or Face Auth is not available';
    }
  }

  /**
   * The area's start page leads on to the first module. It may have to ask the server for it: so learners without a
   * connection begin among their courses or paths, unless they have only one module.
   */
  private startPage(): string {
    const { hasMenu, model } = this.doors;
    if (this._commonService.isOnLine() || !hasMenu || model === 'coaching') return 'index';
    return model === 'b2c' ? 'learningpath' : 'vorode';
  }
}
