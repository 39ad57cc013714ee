import { Component, inject, Service, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Events } from '../appservices/events';
import { AppVersion } from '../common/appversion';
import { CommonService } from '../common/common';
import { GlobalErrorHandler } from '../errorhandler/globalerrorhandler';
import { Helpers } from '../helpers';
import type { AppVersionValidity } from '../model/domain';
import { ProjectLogo } from '../shared/projectlogo';
import { WebUpdates } from './webupdates';

/** Asks the server whether this version may go on, and says what it answers. */
@Service()
export class VersionCheck {
  private readonly _commonService = inject(CommonService);
  private readonly _events = inject(Events);
  private readonly _globalErrorHandler = inject(GlobalErrorHandler);
  private readonly version = inject(AppVersion);
  private readonly webUpdates = inject(WebUpdates);

  readonly isPhone = this._commonService.isMobile();

  /** No screen opens any more. */
  readonly isNeedToUpdate = signal(false);
  readonly isShowUpdateMessage = signal(false);
  readonly isShowUpdateButton = signal(false);
  readonly updateMessageText = signal('');

  /** Undefined when there is no answer. */
  async ask(): Promise<AppVersionValidity | undefined> {
    try {
      return await this.version.checkForNewVersion();
    } catch (error) {
      console.error(error);
      const place = ['Version Check call', 'Version Check', 'checkForUpdate'] as const;
      this._globalErrorHandler.logError(error, ...place, location.href);
      return undefined;
    }
  }

  announceUpdate({ isOldVersion, promptToUser, mandatoryUpdate, releaseNote }: AppVersionValidity): void {
    if (isOldVersion !== true || promptToUser !== true) return;
    const isMandatory = mandatoryUpdate === true;
    this.updateMessageText.set(releaseNote);
    this.isShowUpdateButton.set(isMandatory || this.isPhone);
    this.isShowUpdateMessage.set(true);
    Helpers.setLoading(false);
    if (!isMandatory) return;
    this.isNeedToUpdate.set(true);
    setTimeout(() => this._events.publish('clearUserData'), 2000);
  }

  /** Phones get it from their store, and a browser from the server. */
  getNewVersion(): void {
    if (this.isPhone) this.version.openStorePage();
    else void this.webUpdates.load();
  }
}

/** What the learner reads about a newer version. */
@Component({
  selector: 'app-updatenotice',
  imports: [ProjectLogo, TranslatePipe],
  template: `
    @if (check.isShowUpdateMessage()) {
      <section class="update" [class.update--only]="check.isNeedToUpdate()" role="status">
        <app-project-logo />
        <p>{{ check.updateMessageText() }}</p>
        @if (check.isShowUpdateButton()) {
          <button class="btn btn--main" type="button" (click)="check.getNewVersion()">
            {{ (check.isPhone ? 'GOTOSTORE' : 'Refresh') | translate }}
          </button>
        }
      </section>
    }
  `,
  styles: `
    .update {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: center;
      gap: var(--space-3) var(--space-5);
      padding: var(--space-3) var(--space-5);
      border-block-end: 1px solid var(--line);
      background: var(--info-soft);
    }

    .update--only {
      flex-direction: column;
      min-block-size: 100dvh;
      border: 0;
      background: var(--canvas);
      text-align: center;
    }
  `,
})
export class UpdateNotice {
  protected readonly check = inject(VersionCheck);
}
