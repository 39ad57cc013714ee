import { Component, inject, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '../../../environments/environment';
import { Windows } from '../../../device';
import { AppBase } from '../../appbase';
import { Events } from '../../appservices/events';
import { webAddress } from '../../common/addresses';
import { Maker } from '../../maker';
import { screenPaths } from '../../learning/modules';
import type { SettingKey } from '../../model/settingkey';

/** Information pages of the tenant, each with the setting that offers it. */
const PAGES = [
  { setting: 'rbtShowAboutUS', label: 'ABOUTUS', path: 'aboutus' },
  { setting: 'rbtShowDisclaimer', label: 'DISCLAIMER', path: 'disclaimer' },
  { setting: 'rbtShowTermsAndConditions', label: 'TERMSANDCONDITIONS', path: 'termsandconditions' },
  { setting: 'rbtShowprivacypolicy', label: 'SECURITYANDPRIVACY', path: 'securityprivacy' },
] as const;

/** Where else the tenant can be found, each with the setting that holds the address. */
const PLACES = [
  { setting: 'txtAppleAppLink', name: 'App Store' },
  { setting: 'txtAndroidAppLink', name: 'Google Play' },
  { setting: 'txtFacebookUrl', name: 'Facebook' },
  { setting: 'txtTwitterUrl', name: 'Twitter' },
  { setting: 'txtYoutubeUrl', name: 'YouTube' },
  { setting: 'txtLinkedInLink', name: 'LinkedIn' },
] as const;

/** Closes every signed-in page. The tenant chooses between a copyright line, a row of links and nothing. */
@Component({
  selector: 'app-footer',
  imports: [Maker, TranslatePipe],
  templateUrl: './footer.html',
  styleUrl: './footer.css',
})
export class FooterComponent {
  private readonly _base = inject(AppBase);
  private readonly events = inject(Events);
  private readonly windows = inject(Windows);

  private readonly screens = screenPaths();
  protected readonly isMobile = this._base._commonService.isMobile();
  protected readonly maker = { name: environment.makerName, url: environment.makerUrl };
  protected readonly year = new Date().getFullYear();
  protected readonly footer = resource({ loader: () => this.loadFooter() });

  protected openPage(path: string): void {
    void this._base._navigation.navigate([path]);
  }

  /** Leaves the app open: on a phone the address goes to the system's own browser. */
  protected openURL(event: Event): void {
    event.preventDefault();
    this.windows.openSystemBrowser((event.currentTarget as HTMLAnchorElement).href);
  }

  private async loadFooter() {
    await this._base._commonService.isAppInitialized();
    if (await this.is('rbtPoweredByAmbrelInfo', 'no')) return undefined;
    if (!(await this.is('rbtIsAdvancedFooter', 'no'))) {
      const isOffered = await Promise.all(PAGES.map(({ setting }) => this.is(setting, 'yes')));
      const addresses = await Promise.all(PLACES.map(({ setting }) => this.setting(setting)));
      return {
        website: webAddress(await this.setting('txtVisit')),
        pages: PAGES.filter(({ path }, at) => isOffered[at] && this.screens.has(path)),
        places: PLACES.map(({ name }, at) => ({ name, url: webAddress(addresses[at]) })).filter(
          ({ url }) => url,
        ),
      };
    }
    if (await this.is('rbtBusinessModel', 'b2c')) {
      this.events.publish('switchDomainModel', 'b2c');
      return undefined;
    }
    return { copyText: await this.setting('txtCopyright') };
  }

  private async is(setting: SettingKey, value: string): Promise<boolean> {
    return (await this.setting(setting)).toLowerCase() === value;
  }

  private async setting(key: SettingKey): Promise<string> {
    const [setting] = await this._base._appSessionObject.getDomainSetting(key);
    return setting.SwitchValue;
  }
}
