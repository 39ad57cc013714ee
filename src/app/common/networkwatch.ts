import { inject, Service, signal, untracked } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Network } from '../../device';
import { Events } from '../appservices/events';
import { ModalService } from '../appservices/modal';

/** Announced when the server may say something else now: open screens are out of date. */
export const NEWS = 'sync VorodeLocal Data';

/** Whether there is a network, and what a phone's learner hears when that changes. */
@Service()
export class NetworkWatch {
  private readonly network = inject(Network);
  private readonly events = inject(Events);
  private readonly modal = inject(ModalService);
  private readonly translate = inject(TranslateService);
  private isWatching = false;

  /** For what screens show. */
  readonly isOffline = signal(true);
  previousStatus?: 'Online' | 'Offline';
  /** While a test runs: it says itself what waits, and a dialog would cover it while its clock goes on. */
  isQuiet = false;

  get isOnline(): boolean {
    return !untracked(this.isOffline);
  }

  /** Runs again with each header; the network is watched once. `announce` tells the open screens of a phone. */
  start(isPhone: boolean, announce: (text: string) => void): void {
    this.isOffline.set(['unknown', 'none'].includes(this.network.type));
    this.previousStatus ??= this.isOnline ? 'Online' : 'Offline';
    if (this.isWatching) return;
    this.isWatching = true;
    this.network.onChange((change) => {
      const isOnline = change === 'returned';
      const isNews = this.previousStatus === (isOnline ? 'Offline' : 'Online') && isPhone;
      this.isOffline.set(!isOnline);
      this.previousStatus = isOnline ? 'Online' : 'Offline';
      if (!isNews) return;
      const text = this.translate.instant(isOnline ? 'YOUAREONLINE' : 'YOUAREOFFLINE');
      if (!this.isQuiet) this.modal[isOnline ? 'success' : 'error'](text);
      this.events.publish(isOnline ? 'network:online' : 'network:offline');
      announce(isOnline ? NEWS : 'Internet Off');
    });
  }
}
