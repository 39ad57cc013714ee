import { inject, Service } from '@angular/core';
import { Platform, Windows } from '../../../device';
import { environment } from '../../../environments/environment';

/** The maker's other app for learners. */
@Service()
export class OtherApp {
  private readonly platform = inject(Platform);
  private readonly windows = inject(Windows);

  /** Leads to the store of the phone where the app is missing. */
  async launchAnotherApp(): Promise<void> {
    const { android, others } = environment.otherApp;
    const { id, storePage } = this.platform.system === 'android' ? android : others;
    try {
      await this.windows.launchApp(id);
    } catch {
      this.windows.openSystemBrowser(storePage);
    }
  }

  /** The link opens the app or leads to it. */
  launchAnotherAppfromURL(): void {
    this.windows.openSystemBrowser(environment.otherApp.link);
  }
}
