import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { LoggingService } from '../appservices/logging/loggingservice';
import { MultiTenancy } from '../appservices/multitenancy';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession } from '../appsessionobjects/enappsession';
import { CommonService } from '../common/common';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';

/** Partners of a tenant, through whose addresses visitors come. */
@Service()
export class Partners {
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _commonService = inject(CommonService);
  private readonly _encryptedStorage = inject(EncryptedStorage);
  private readonly _loggingService = inject(LoggingService);
  private readonly _multiTenancy = inject(MultiTenancy);

  /** Where an address leads that names no page: it may name a partner. */
  async targetOf(name: string): Promise<string[]> {
    const model = this._multiTenancy.currentDomainModel;
    if (model !== 'b2c') return [model, '404'];
    if (this._appSessionObject.isSignedIn()) return [model, 'index'];
    const [partner] =
      (await firstValueFrom(this._commonService.checkForThirdParty(name)).catch(() => [])) ?? [];
    if (!partner?.logoUrl) return [model, 'b2cnotfound'];
    this._encryptedStorage.set(enAppSession.thirdPartyName, name);
    this._encryptedStorage.set(enAppSession.tpLogoUrl, partner.logoUrl);
    setTimeout(() => void this._multiTenancy.setProjetIconTitleForTP(), 300);
    return ['b2cthirdpartylogin', name];
  }

  /** Opening the bare site forgets the partner through whom the learner once came. */
  resetThirdPartySession(): void {
    const isBareSite = location.href.replace(/\/$/, '') === location.origin;
    if (isBareSite && !this._appSessionObject.isSignedIn())
      this._encryptedStorage.remove(enAppSession.thirdPartyName);
  }

  logDistributor(): void {
    const type = this._appSessionObject.text(enAppSession.UserTypeMaster);
    if (this._multiTenancy.currentDomainModel !== 'b2c' || !type) return;
    const event =
      type === 'Distributor'
        ? 'event_distributor_login_login_success'
        : 'event_bxemployee_authentication_signin_success';
    void this._loggingService.setEventslog(event, 'Successful', '');
  }
}
