/*
 * Signs a learner in through the organisation's identity service and keeps the resulting
 * `userCode`. `authenticateUser` shows the identity page, on a phone through `OutsidePage` and
 * elsewhere in a window, until an address comes up that `isReturn` knows. `checkResponcecode` then
 * deciphers the user code from that address. A closed page gives undefined and so false, while
 * `fail` records a message and throws.
 */
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { Platform, type PageWindow, Windows } from '../../device';
import * as ApiConstant from '../api/apiconstant';
import { ApiService } from '../api/apiservice';
import { queryOf } from '../api/queryof';
import { AppBase } from '../appbase';
import { enAppSession } from '../appsessionobjects/enappsession';
import { OutsidePage } from './outsidepage';

const FEATURES =
  'width=700,height=700,left=0,top=0,toolbar=no,location=no,status=no,menubar=no,resizable=yes,scrollbars=yes';

/** Lets the organisation's identity service say who the learner is. */
@Service({ autoProvided: false })
export class SamlAuthService {
  private readonly _base = inject(AppBase);
  private readonly _apiService = inject(ApiService);
  private readonly outsidePage = inject(OutsidePage);
  private readonly platform = inject(Platform);
  private readonly windows = inject(Windows);

  /** Both attempts share it when the learner begins anew. */
  private page?: PageWindow;

  userCode = '';
  /** Why the latest attempt failed, as a translation key. */
  statusMessage = '';

  get isAuthenticated(): boolean {
    return this.userCode !== '';
  }

  /** True once the user code is known, false when the learner closes the window. Rejects when it fails. */
  async authenticateUser(domainUrl: string): Promise<boolean> {
    // Cleared first, so that an abandoned attempt does not leave the user code of an earlier one.
    this.userCode = this.statusMessage = '';
    const returned = this.platform.isPhone ? await this.askOnPhone(domainUrl) : await this.askInWindow();
    return returned !== undefined && this.checkResponcecode(returned);
  }

  /** Reads the page on which the identity service ends. */
  checkResponcecode(address: string): true {
    const answer = this._base._commonService.getQueryStringValue('encResponse', address);
    // The session must hold the secret by now: its first 16 characters are the key.
    const key = this._base.session(enAppSession.apiSecretKey).slice(0, 16);
    // An empty answer is not deciphered; without a user code the attempt fails either way.
    this.userCode = answer && this._base._encryptedStorage.clientServerDecrypt(answer, key);
    return this.userCode ? true : this.fail('Unable to read SAML Response');
  }

  private async askOnPhone(domainUrl: string): Promise<string | undefined> {
    // `new URL` throws on an empty address, so those are dropped first.
    const own = [domainUrl, this._apiService.url].filter(Boolean).map((address) => new URL(address).origin);
    // The slash ends the host name; without it, a longer host that begins with the same text would
    // match too.
    const isOwn = (address: string) => own.some((origin) => address.startsWith(`${origin}/`));
    const url = await this.getIdentityPage();
    return this.outsidePage
      .visit(url, (address) => isReturn(address) && isOwn(address))
      .catch(() => this.fail('Network error ! Please try again.'));
  }

  private async askInWindow(): Promise<string | undefined> {
    // Opened before anything is awaited, since browsers tend to block a window that no longer
    // follows directly from a click. Storing it also ends the loop of an earlier attempt.
    const page = (this.page = this.windows.openPage('SSO', FEATURES));
    if (!page) return this.fail('Please disable your pop-up blocker and try again.');
    try {
      page.show(await this.getIdentityPage());
      return await this.returnOf(page);
    } finally {
      // Once a newer attempt has stored its page, the older one must not close the window.
      if (this.page === page) page.close();
    }
  }

  private async returnOf(page: PageWindow): Promise<string | undefined> {
    let isOpen = true;
    void page.closed.then(() => (isOpen = false));
    // Looks once a second. The pause also lets the callback of `closed` run and clear `isOpen`.
    while (isOpen && this.page === page) {
      const address = page.address();
      if (address && isReturn(address)) return address;
      await new Promise((resume) => setTimeout(resume, 1000));
    }
    return undefined;
  }

  private getIdentityPage(): Promise<string> {
    const path = ApiConstant.loginModule.getsamlidpurl + queryOf({ Ref_Domain_ID: this._base.domainId });
    const asked = this._apiService.getExternal<string>(`${this._apiService.url}/${path}`);
    return firstValueFrom(asked).catch(() => this.fail('Network error ! Please try again.'));
  }

  /**
   * Returns never, so it can stand in a `catch` without changing the type of the result.
   */
  private fail(message: string): never {
    this.statusMessage = message;
    throw new Error(message);
  }
}

/**
 * Only the part before "?" counts: a return address that is merely passed along as a parameter is
 * not yet the return.
 */
const isReturn = (address: string) => /shareResponse\.aspx|samlassertionconsumer/.test(address.split('?')[0]);
