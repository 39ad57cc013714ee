import { Component, DestroyRef, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, map, of, switchMap } from 'rxjs';
import { AppBaseComponent } from '../../../appbase';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { MultiTenancy } from '../../../appservices/multitenancy';
import type { LoginResponse } from '../../../model/loginresponse';
import { arrivalAddress, identifierIn } from '../../../pagescripts/arrival';
import { AuthService } from '../../authservice';
import { MasterDataService } from '../../masterdataservice';
import { isOutside } from '../signin/firstpage';
import { NamedSignIn } from '../signin/namedsignin';
import { refusalOf } from '../signin/replies';
import { Arrival } from './arrival';
import { routeOf } from './deeplinkroute';

/** A short link, made for one person, to one page. */
@Component({
  selector: 'app-auth-deeplinkurlwithsso-token',
  imports: [Arrival],
  template: `<app-arrival text="PLEASEWAITWEAREREDIRECTING" [place]="place" [attempt]="follow" />`,
})
export class DeepLink extends AppBaseComponent {
  private readonly _authService = inject(AuthService);
  private readonly _masterDataService = inject(MasterDataService);
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly _translate = inject(TranslateService);
  private readonly form = inject(DestroyRef);
  private readonly named = inject(NamedSignIn);

  /** The link's identifier, where the page was opened inside the application. */
  readonly uniqueurl = input<string>();

  protected readonly place = {
    module: 'DeepLinkURL SSO',
    component: 'deeplinkurlwithsso.component',
    step: 'initialize',
  };

  protected readonly follow = async (): Promise<string | undefined> => {
    const uniqueID = this.uniqueurl() ?? identifierIn(arrivalAddress(), 2);
    if (!uniqueID) return 'TOKENNOTFOUND';
    const link = await firstValueFrom(this._authService.deepLinkUrl({ uniqueID }, ...this.named.keys()));
    if (link?.['ResponseType'] !== 'Success') return this.refuse('URLEXPIRED');
    if (isOutside(link['URL'])) return this.refuse('LINKLEADSELSEWHERE');

    const { _appSessionObject, _encryptedStorage } = this._base;
    const route = routeOf(link, (id) => _encryptedStorage.encrypt(id));
    const signsIn = await _appSessionObject.settingValue('rbtDeepLinkwithautologin');
    if (signsIn.trim().toLowerCase() === 'yes') return this.signIn(link['UserCode'], uniqueID, route);
    await this.authorizeWithLogin(link['UserCode'], route);
    return undefined;
  };

  private signIn(emailID: string, uniqueID: string, route: string[]): Promise<string | undefined> {
    const use = { uniqueID, Ref_Domain_ID: this._base.domainId };
    let person: LoginResponse;
    // Nobody is signed in by a link that could not be marked as used.
    const reply = this._authService.ssoLoginDeeplink({ emailID }, ...this.named.keys()).pipe(
      switchMap((answer) => {
        person = answer;
        if (refusalOf(answer)) return of(answer);
        return this._authService
          .updateDeeplinkStatusDetails(use, ...this.named.keys())
          .pipe(map(() => answer));
      }),
    );
    return this.named.enter(reply, {
      form: this.form,
      place: this.place,
      onward: () => this.open(route, person),
    });
  }

  /** Learners who owe the tenant an answer about themselves give it first. */
  private async open(route: string[], person: LoginResponse): Promise<boolean> {
    const owes = await this._masterDataService.checkMandatoryLength(person);
    if (owes) this.keep(route);
    return this._base._navigation.navigate(owes ? ['/masterdata'] : route);
  }

  private async authorizeWithLogin(person: string, route: string[]): Promise<void> {
    const { _appSessionObject, _commonService, _encryptedStorage, _navigation } = this._base;
    const [learner, email] = [enAppSession.UserCode, enAppSession.Email].map((key) =>
      this._base.session(key),
    );
    const isHers = [learner, email].some((name) => name.toLowerCase() === person.toLowerCase());
    // Somebody else was here last, or still is, and would learn in her place.
    if (learner && !isHers) {
      _encryptedStorage.clear('other learner');
      await _commonService.switchEnvoirement();
    }
    if (_appSessionObject.isSignedIn()) return void (await _navigation.navigate(route));
    this.keep(route);
    const doors: Readonly<Record<string, string[]>> = { coaching: ['coaching', 'login'], b2c: ['b2chome'] };
    await _navigation.navigate(doors[this._multiTenancy.currentDomainModel] ?? ['login']);
  }

  /** For after the sign-in. */
  private keep(route: string[]): void {
    this._base._encryptedStorage.set('deeplinkReturnURL', JSON.stringify(route));
  }

  private refuse(problem: string): string {
    const text = (key: string) => String(this._translate.instant(key));
    const kind = text('DEEPLINKURL');
    const action = [text('VALIDATEKEY'), text('USERHASACCESSTHEURL')] as const;
    this._base._loggingService.setEventlog(kind, kind, ...action, text(problem), text('FAILED'));
    this.named.report(problem, this.place);
    return problem;
  }
}
