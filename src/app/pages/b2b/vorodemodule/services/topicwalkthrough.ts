import { inject, Service, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppBase } from '../../../../appbase';
import { WalkthroughService } from '../../../../appservices/walkthrough';
import { enAppSession } from '../../../../appsessionobjects/enappsession';

const STAGE = 'ElernHomeTutorialUser';

/** Whether the learner has been shown around the topics, on this kind of device. */
@Service({ autoProvided: false })
export class TopicWalkthrough {
  private readonly _base = inject(AppBase);
  private readonly _walkthroughService = inject(WalkthroughService);
  private readonly platform = this._base._commonService.isMobile() ? 'MOB' : 'WEB';

  /** The learner has yet to see it. */
  readonly elernHomeWalkthrough = signal(false);

  /** The first question also tells the server that there is a walkthrough. */
  async walkthrough(): Promise<void> {
    let own = await this.rows();
    if (!own.length) {
      await this.record(false);
      own = await this.rows();
    }
    this.elernHomeWalkthrough.set(own.length > 0 && !own.some(({ IsWalkthroughDone }) => IsWalkthroughDone));
  }

  async updateUserWalkthrough(): Promise<void> {
    await this.record(true);
    this.elernHomeWalkthrough.set(false);
  }

  private async rows() {
    const { domainId } = this._base;
    const request = this._walkthroughService.walkthroughStatus(domainId, this.userId, STAGE);
    const rows = (await firstValueFrom(request).catch((error: unknown) => this.logError(error))) ?? [];
    return rows.filter((row) => row.Walkthrough_Caption === STAGE && row.Platform === this.platform);
  }

  private async record(isDone: boolean): Promise<void> {
    const { domainId } = this._base;
    const request = this._walkthroughService.updateWalkthroughStatus(
      this.userId,
      domainId,
      STAGE,
      isDone,
      this.platform,
    );
    await firstValueFrom(request).catch((error: unknown) => this.logError(error));
  }

  private get userId(): string {
    return this._base.session(enAppSession.id);
  }

  private logError(error: unknown): undefined {
    this._base._globalErrorHandler.logError(error, 'Vorode', 'vorodetopic', 'walkthrough', location.href);
  }
}
