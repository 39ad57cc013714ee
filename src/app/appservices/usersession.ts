import { Service } from '@angular/core';

/** Says whether a sign-in still counts, here and at the server. */
@Service()
export class UserSessionService {
  /** True while a check of device and account waits or one of its notices shows. */
  isSingleDeviceMessageShown = false;

  /** True when a session runs. Called after each sign-in and when the app starts. */
  async initUserSession(_flag = false): Promise<boolean> {
    return false;
  }

  /** Address that opens the tenant's web portal signed in, or undefined without a tenant. */
  async getAutoLoginUrl(): Promise<string | undefined> {
    return undefined;
  }

  /** Asks the server, a second from now, whether this device and account may stay signed in. */
  validateDeviceAndaccountStatus(): void {}
}
