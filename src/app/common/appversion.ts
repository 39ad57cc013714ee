/*
 * Sends the running version to the server for a validity check, compares it with the one
 * remembered from the last start, and drives live updates, the rating offer and the store page. On
 * a phone, version and package come from AppInfo; elsewhere from CommonService, whose init() fills
 * them, so that must run before the check. The methods don't depend on each other.
 */
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppInfo, LiveUpdate, Platform, StoreRating, Windows } from '../../device';
import * as ApiConstant from '../api/apiconstant';
import { ApiService } from '../api/apiservice';
import { queryOf } from '../api/queryof';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession } from '../appsessionobjects/enappsession';
import { kept } from '../appsessionobjects/kept';
import { Helpers } from '../helpers';
import type { AppVersionValidity } from '../model/domain';
import { CommonService } from './common';

/** The version that runs: is there a newer one, did it come just now, and does the learner like it? */
@Service()
export class AppVersion {
  private readonly common = inject(CommonService);
  private readonly session = inject(AppSessionObject);
  private readonly api = inject(ApiService);
  private readonly device = inject(Platform);
  private readonly app = inject(AppInfo);
  private readonly updates = inject(LiveUpdate);
  private readonly rating = inject(StoreRating);
  private readonly windows = inject(Windows);

  async checkForNewVersion(): Promise<AppVersionValidity> {
    const isPhone = this.common.isMobile();
    const system = this.device.system === 'other' ? 'web' : this.device.system;
    const query = queryOf({
      VersionCode: isPhone ? await this.app.version() : this.common.version,
      BundleID: isPhone ? await this.app.packageId() : this.common.packageName,
      PlatformName: isPhone ? system : 'web',
      Ref_Domain_ID: this.session.text(enAppSession.domainID),
    });
    return firstValueFrom(this.api.get<AppVersionValidity>(ApiConstant.common.appVersionValidity + query));
  }

  /** "update" on the first start of a new version on this phone. */
  async checkAppVersion(): Promise<'skip' | 'update'> {
    const version = await this.app.version();
    // Read before the next line overwrites it, or the two would always be equal.
    const known = kept.get('currentVersion');
    kept.set('currentVersion', version);
    // Only inequality counts, so going back to an older version is an "update" too. Nothing
    // remembered gives "skip"; 0.9 followed by 1.0.0 gives "update" once, then "skip".
    return known === null || known === version ? 'skip' : 'update';
  }

  /** Installs a waiting update of the app's pages. */
  async checkCodePush(): Promise<void> {
    Helpers.setLoading(true);
    this.updates.reportSuccessfulStart();
    try {
      if (await this.updates.isPending()) {
        // The loader stays up until the status is "installed" or "error", which is why this path
        // returns before the call at the end.
        await this.updates.sync((status) => Helpers.setLoading(!['installed', 'error'].includes(status)));
        return;
      }
    } catch {
      // The app goes on with the version that it has.
    }
    Helpers.setLoading(false);
  }

  async appRatingOnPlaystore(): Promise<void> {
    const { offerStoreRating } = await import('./storerating');
    // A failed offer is swallowed, but a failed import above still rejects.
    await offerStoreRating(this.app, this.rating, this.windows).catch(() => undefined);
  }

  openStorePage(): void {
    try {
      this.windows.openStorePage(this.common.packageName);
    } catch (error) {
      console.error('error while opening market place', error);
    }
  }
}
