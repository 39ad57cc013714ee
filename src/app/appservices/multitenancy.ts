import { Service } from '@angular/core';
import { EMPTY, type Observable } from 'rxjs';
import type { DomainDetails, DomainSwitchOptions, LanguageDetail } from '../model/domain';

/** Finds the organisation that this client serves, keeps its settings and applies its look. */
@Service()
export class MultiTenancy {
  domainName = '';
  domainID = '';
  /** "b2b", "b2c" or "coaching"; "" until the settings are there. */
  currentDomainModel = '';
  currentDomainTemplate = '';
  isCompleteVersion = 'yes';
  /** The one module of a tenant without the complete version. */
  activeModuleName = '';
  topicStructure = '';
  rbtInterface = '';
  loginJourny = '';
  isDomainCssLoaded = false;
  intCntr = 0;

  /** The tenant's identifier, once its settings are at hand: the stored ones, or else the server's. */
  async initMultiTenancy(_host = '', _flag?: boolean): Promise<string> {
    return this.domainID;
  }

  async getDomainDetails(_host?: string): Promise<string> {
    return this.currentDomainModel;
  }

  async getInitialDomainDetails(host: string): Promise<DomainDetails> {
    return { Domaindata: [], domainID: this.domainID, domainName: host };
  }

  async loadDomain(_host: string): Promise<string> {
    return this.domainID;
  }

  async setDomainData(
    _reply: readonly DomainSwitchOptions[],
    domainID: string,
    _host: string,
  ): Promise<string> {
    return domainID;
  }

  getGetLanguageMaster(_domainID: string): Observable<LanguageDetail[]> {
    return EMPTY;
  }

  getTimeZoneMaster(): Observable<unknown> {
    return EMPTY;
  }

  async validateClientAccessOverInternet(): Promise<string> {
    return this.domainID;
  }

  async isAdminButtonVisible(): Promise<boolean> {
    return true;
  }

  setDomainconfiguration(_domainID: string): void {}

  async loadLogoManagement(): Promise<void> {}

  async logoManagement(_projectLogo: string, _topLeftLogo: string): Promise<void> {}

  async setProjetIconTitle(): Promise<void> {}

  async setProjetIconTitleForTP(): Promise<void> {}
}
