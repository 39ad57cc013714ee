import { computed, inject, Service, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { Downloads, Windows } from '../../device';
import { AppBase } from '../appbase';
import { enAppSession } from '../appsessionobjects/enappsession';
import { Helpers } from '../helpers';
import type { Id } from './courses/course';
import { VorodeSharedDataService } from './courses/vorodeshareddata';

export interface CertificateFields {
  /** "LMS" for a course, which it is without one, "AMS" for an assessment, "LearningPath", or the type of a path's step. */
  readonly ModuleType?: string;
  /** Only paths are found by it. */
  readonly ModuleID?: number;
  readonly ModuleName: string;
  readonly ModuleDate: string;
  readonly ModuleScore: string;
}

/** Has the server make the certificate of the open course or assessment, and shows it. The file made for a view is removed after it. */
@Service({ autoProvided: false })
export class CourseCertificate {
  private readonly base = inject(AppBase);
  private readonly translate = inject(TranslateService);
  private readonly windows = inject(Windows);
  private readonly downloads = inject(Downloads);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);
  private readonly address = signal('');
  private readonly savedAddress = signal('');
  private isMaking = false;
  /** Where the item stood when one was made for it, or when a launch began. */
  private status = '';

  /** The certificate that the page itself has to show; empty when there is none, or a window shows it. */
  readonly certificateURL = computed(() => this.savedAddress() || this.address());

  /** From here on one is due as soon as the item has another status that deserves it. */
  waitFrom(status = ''): void {
    this.status = status;
  }

  /**
   * Has it made once the item has a status that deserves it, so that it is there when somebody asks for it. What fails
   * is asked for again with the next refresh.
   */
  async createCertificate(itemId: Id, status: string, fields: CertificateFields): Promise<void> {
    const before = this.status;
    if (status === before) return;
    this.status = status;
    const request = this._vorodeSharedDataService.createCertificate(
      this.domainId,
      itemId,
      fields.ModuleType ?? 'LMS',
      fields.ModuleName,
      fields.ModuleDate,
      fields.ModuleScore,
      this.userName,
      this.thirdParty,
    );
    await firstValueFrom(request).catch(() => (this.status = before));
  }

  /** Gives its address once it is shown. */
  async showCertificate({
    ModuleType = 'LMS',
    ModuleID,
    ModuleName,
    ModuleDate,
    ModuleScore,
  }: CertificateFields): Promise<string | undefined> {
    const { _commonService, _modalService, _appSessionObject } = this.base;
    if (!_commonService.isOnLine()) {
      _modalService.error(this.translate.instant('Please_check_internet_connectivity'));
      return undefined;
    }
    Helpers.setLoading(true);
    // The server keeps each file that is not shown and closed.
    if (this.isMaking) return undefined;
    this.isMaking = true;
    const isShownHere = _commonService.isMobile() || location.hostname.includes('localhost');
    const page = isShownHere
      ? undefined
      : this.windows.openPage('_blank', undefined, this.translate.instant('LOADING'));
    // Whoever has closed the window may open it again.
    void page?.closed.then(() => (this.isMaking = false));
    const request = this._vorodeSharedDataService.loadCertificate(
      this.domainId,
      ModuleType,
      ModuleName,
      ModuleDate.split(' ')[0],
      ModuleScore,
      this.userName,
      this.thirdParty,
      ModuleID,
    );
    try {
      const path = await firstValueFrom(request);
      if (!path) throw new Error('The reply names no certificate');
      const address = _commonService.getProcessedUrl(_appSessionObject.text(enAppSession.domainUrl), path);
      if (page) {
        page.show(address);
        void page.closed.then(() => this.remove(address));
      } else if (_commonService.onlyforIos()) {
        this.windows.open(address, '_blank', 'location=no');
      } else {
        this.address.set(address);
      }
      return address;
    } catch {
      page?.close();
      _modalService.error(
        this.translate.instant(ModuleType === 'AMS' ? 'CERTIFICATENOTFOUND' : 'Certificate not found !'),
      );
      return undefined;
    } finally {
      this.isMaking = false;
      Helpers.setLoading(false);
    }
  }

  /** Keeps the one that is shown on the phone, where it stays when the server has removed it. */
  async downloadCertificate(): Promise<void> {
    const { _commonService, _modalService } = this.base;
    if (!_commonService.isOnLine()) {
      _modalService.error(this.translate.instant('Please_check_internet_connectivity'));
      return;
    }
    Helpers.setLoading(true);
    try {
      const place = await this.downloads.handOut(this.certificateURL());
      _modalService.success(this.translate.instant('FILESTOREDIN', { place }));
    } catch {
      _modalService.error(this.translate.instant('DOWNLOADFAILED'));
    } finally {
      Helpers.setLoading(false);
    }
  }

  /** Shows one that the server keeps for good. */
  showSaved(path: string): void {
    const { _commonService } = this.base;
    const address = _commonService.getProcessedUrl(this.base.session(enAppSession.domainUrl), path);
    if (_commonService.onlyforIos()) this.windows.open(address, '_blank', 'location=no');
    else this.savedAddress.set(address);
  }

  /** The learner has seen it. */
  deleteCertificate(): void {
    this.savedAddress.set('');
    const address = this.address();
    if (!address) return;
    this.address.set('');
    this.remove(address);
  }

  private remove(address: string): void {
    // The server clears away what is left over.
    this._vorodeSharedDataService
      .deleteCertificate(this.domainId, address)
      .subscribe({ error: () => undefined });
  }

  private get domainId(): number {
    return Number(this.base.domainId);
  }

  private get userName(): string {
    return this.base.session(enAppSession.full_name);
  }

  private get thirdParty(): string {
    return this.base.session(enAppSession.thirdPartyName);
  }
}
