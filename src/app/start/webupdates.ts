import { inject, Service } from '@angular/core';
import { SwUpdate } from '@angular/service-worker';
import { TranslateService } from '@ngx-translate/core';
import { LastWork } from '../appservices/lastwork';
import { ModalService } from '../appservices/modal';
import { CommonService } from '../common/common';
import { kept } from '../appsessionobjects/kept';
import { Helpers } from '../helpers';
import { textsOf } from '../pagescripts/headstart';
import { SessionTimeoutService } from '../pagescripts/sessiontimeout';

const EVERY_MINUTE = 60_000;

/** Keeps the web client's cached files current. */
@Service()
export class WebUpdates {
  private readonly _commonService = inject(CommonService);
  private readonly lastWork = inject(LastWork);
  private readonly modal = inject(ModalService);
  private readonly translate = inject(TranslateService);
  private readonly swUpdate = inject(SwUpdate);
  private isMessageShow = false;
  /** The address at which somebody has typed. Registrations and one-time passwords take several steps there. */
  private typedAt?: string;

  async checkForUpdates(): Promise<void> {
    if (!this.swUpdate.isEnabled || this._commonService.isMobile()) return;
    this.swUpdate.versionUpdates.subscribe(({ type }) => {
      if (type === 'VERSION_READY') void this.promptUser();
    });
    document.addEventListener('input', () => (this.typedAt = location.pathname), true);
    setInterval(() => void this.check(), EVERY_MINUTE);
    Helpers.setLoading(true, true);
    await this.check();
    Helpers.setLoading(false);
    // On the first visit the page had its texts before there was a worker to keep them.
    await fetch(textsOf(kept.get('lngCode') ?? 'en')).catch(() => undefined);
  }

  /** Off line there is nothing to find, and nothing to tell. */
  private async check(): Promise<void> {
    await this.swUpdate.checkForUpdate().catch(() => false);
  }

  /** The newest version takes the place of this one. Browsers that keep no files get it by the reload alone. */
  async load(): Promise<void> {
    await this.check();
    await this.swUpdate.activateUpdate().catch(() => false);
    location.reload();
  }

  /**
   * Installs what was found. Asked once in a run, since the reload ends it, and never over a course, a quiz, a page on
   * which somebody types or a text on its way. Until then the page keeps the version that it has begun with.
   */
  private async promptUser(): Promise<void> {
    if (this.isMessageShow) return;
    this.isMessageShow = true;
    await SessionTimeoutService.released();
    while (this.typedAt === location.pathname || this.lastWork.isUnderWay()) {
      await new Promise((resume) => setTimeout(resume, 1000));
      await SessionTimeoutService.released();
    }
    this.modal.success(this.translate.instant('A New Update Is Available'));
    await this.modal.closed();
    await this.load();
  }
}
