import { Component, inject, type OnInit } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { environment } from '../../../../environments/environment';
import { percentDecoded } from '../../../../wire/escapes';
import { AppBaseComponent } from '../../../appbase';
import { Events } from '../../../appservices/events';
import { LastWork } from '../../../appservices/lastwork';
import { MultilingualModule } from '../../../appservices/multilingual';
import { MultiTenancy } from '../../../appservices/multitenancy';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { kept } from '../../../appsessionobjects/kept';
import { isInAdministrationFrame } from '../../../pagekind';
import { AuthService } from '../../authservice';

/** Ends the session, if there is one, and leads to the tenant's entry page. */
@Component({
  selector: 'app-logout',
  imports: [MultilingualModule],
  template: `
    <p class="waiting" role="status">
      <span class="spinner" aria-hidden="true"></span>
      {{ 'Please Wait' | translate }}
    </p>
  `,
})
export class LogoutComponent extends AppBaseComponent implements OnInit {
  private readonly _authService = inject(AuthService);
  private readonly _events = inject(Events);
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly _translate = inject(TranslateService);
  private readonly lastWork = inject(LastWork);
  private readonly router = inject(Router);
  private readonly isWeb = !this._base._commonService.isMobile() && !this._base._commonService.isElectron();

  async ngOnInit(): Promise<void> {
    const partner = this.partner();
    // A session whose time was over has lost no more than its flag.
    const hasSession = !!this._base.session(enAppSession.UserCode);
    if (hasSession) await this.logout();
    // On the web a new page forgets what the screens of this one held. It also asks anew for the organisation, where
    // the browser's data were cleared.
    const isNewPageDue = hasSession || !this._multiTenancy.hasStoredTenant();
    if (
      isNewPageDue &&
      this.isWeb &&
      this.router.navigated &&
      this._multiTenancy.currentDomainModel !== 'b2c'
    )
      return void ((window.top ?? window).location.href = '/');
    if (hasSession) this._events.publish('signOut');
    await this._base._commonService.isAppInitialized();
    await this.GoToLogin(partner);
  }

  /** Through whom the learner once came; the name is empty for most. */
  private partner() {
    return {
      name: this._base.session(enAppSession.thirdPartyName) || percentDecoded(kept.get('tp') ?? ''),
      logo: this._base.session(enAppSession.tpLogoUrl),
      gaveCoupon: this._base.session(enAppSession.isCouponCode) === 'true',
    };
  }

  private async logout(): Promise<void> {
    await this.lastWork.done();
    const text = (key: string) => String(this._translate.instant(key));
    this._base._loggingService.setDeviceInfo('LOGOUT');
    this._base._loggingService.setEventlog(
      text('LOGOUT'),
      text('LOGOUT'),
      text('LOGOUTBUTTONCLICKED'),
      text('USERHASLOGOUTFROMAPP'),
      text('LOGOUT'),
      text('SUCCESS'),
    );
    await this._authService.logout();
  }

  /** The waiting page knows where visitors of each kind of tenant belong, except those of a partner. */
  private async GoToLogin(partner: ReturnType<LogoutComponent['partner']>): Promise<void> {
    kept.set('LMSver', environment.version);
    if (partner.name && this._multiTenancy.currentDomainModel === 'b2c') {
      this._base._encryptedStorage.set(enAppSession.thirdPartyName, partner.name);
      this._base._encryptedStorage.set(enAppSession.tpLogoUrl, partner.logo);
      kept.set('tp', encodeURIComponent(partner.name));
      if (!partner.gaveCoupon) return this._events.publish('checkForThirdParty', partner.name);
    }
    if (this.isWeb && isInAdministrationFrame() && window.top) {
      window.top.location.href = '/admin/admin_home.aspx';
    } else {
      await this.router.navigateByUrl('/proxy');
    }
  }
}
