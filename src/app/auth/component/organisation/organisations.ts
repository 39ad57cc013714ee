import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { Downloads, Files } from '../../../../device';
import { environment } from '../../../../environments/environment';
import { keyAuthorization } from '../../../../wire/signature';
import * as ApiConstant from '../../../api/apiconstant';
import { ApiService } from '../../../api/apiservice';
import { queryOf } from '../../../api/queryof';
import { MultiTenancy, UnknownTenant } from '../../../appservices/multitenancy';
import { AppSessionObject } from '../../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../../encryptedstorage/encryptedstorage';
import { rowsOf } from '../../../model/rowsof';
import type { DomainDetails } from '../../../model/domain';
import { protocolIn, settingGroups } from '../../../model/settinggroups';

interface OrganisationLookupRow {
  /** The organisation's host name. */
  readonly DomainUrl: string;
  /** Where its look lies as a zip, with or without ".zip" at the end. */
  readonly BrandingUrl: string;
}

/** The organisation's look did not arrive whole. */
export class NoTheme extends Error {}

/** Changes the organisation that this client serves. */
@Service()
export class Organisations {
  private readonly api = inject(ApiService);
  private readonly downloads = inject(Downloads);
  private readonly files = inject(Files);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly session = inject(AppSessionObject);
  private readonly store = inject(EncryptedStorage);

  /** Whom the learner means: any name that the server knows where it is typed, otherwise a host name. */
  private async find(name: string): Promise<OrganisationLookupRow> {
    if (!environment.isDynamicBinding) return { DomainUrl: name, BrandingUrl: '' };
    const query = queryOf({ DomainName: name, ParentDomainName: environment.clientName });
    const address = `${this.api.url}/${ApiConstant.multitenancy.getDomainURL}${query}`;
    const headers = { Authorization: keyAuthorization(environment.apiId, environment.apiSecretKey) };
    const reply = await firstValueFrom(this.api.getExternal(address, { headers }));
    const [row] = rowsOf<OrganisationLookupRow>(reply);
    if (!row) throw new UnknownTenant(name);
    return row;
  }

  /**
   * Takes over the settings of the organisation at this host. Until all of them are there, and what `prepare` brings, the
   * old ones stay. Whoever is remembered has a password for the old one.
   */
  async switchTo(host: string, prepare?: (tenant: DomainDetails) => Promise<void>): Promise<void> {
    const language = this.session.text(enAppSession.defaultLanguage);
    // The old organisation's key would bring its own settings once more.
    await this.api.SwitchEnvoirement();
    this.store.set(enAppSession.defaultLanguage, '');
    try {
      await this.multiTenancy.loadDomain(host, prepare);
      await this.multiTenancy.languageInTime();
      // Writes at once all that still waits: the page may begin anew next.
      this.store.clear('other learner');
    } catch (error) {
      this.store.set(enAppSession.defaultLanguage, language);
      if (await this.api.SwitchEnvoirement(false)) await this.multiTenancy.getDomainDetails();
      throw error;
    }
  }

  /** `switchTo` for an app of several organisations, which also keeps the look on the phone and remembers the choice. */
  async open(name: string): Promise<void> {
    const { DomainUrl, BrandingUrl } = await this.find(name);
    await this.switchTo(DomainUrl, async ({ domainID: id, Domaindata: [options] }) => {
      if (environment.isDynamicBinding) {
        await this.bringTheme(id, BrandingUrl.includes('.zip') ? BrandingUrl : `${BrandingUrl}.zip`);
      } else if (environment.isClientBinding) {
        await this.bringTheme(id, `${protocolIn(settingGroups(options))}//${DomainUrl}/assets/${id}.zip`);
      }
    });
    this.multiTenancy.isDomainCssLoaded = false;
    this.store.set('selected_org', name);
  }

  private async bringTheme(id: string, address: string): Promise<void> {
    const folder = `assets/${id}`;
    if (!(await this.files.exists(`${folder}/CSS/custom`))) {
      const zip = `${folder}/${id}.zip`;
      const isWhole = await this.downloads
        .download(encodeURI(address), zip)
        .then(() => this.downloads.unzip(zip, folder))
        .catch(() => false);
      if (!isWhole) throw new NoTheme();
      await this.files.remove(zip);
    }
    this.store.set('dynamicCSSFolderPath', this.files.address(''));
  }
}
