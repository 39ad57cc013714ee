import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Windows } from '../../device';
import { ModalService } from '../appservices/modal';

const READING =
  'hardwareback=yes,location=no,zoom=no,disallowoverscroll=yes,allowInlineMediaPlayback=yes,' +
  'enableViewportScale=yes,useWideViewPort=no';

/** On a phone: pages of another site above the app, mostly those on which learners say who they are. */
@Service()
export class OutsidePage {
  private readonly windows = inject(Windows);
  private readonly modal = inject(ModalService);
  private readonly translate = inject(TranslateService);

  /**
   * Gives the first address that `isReturn` accepts; undefined when the learner closes the page before. Rejects when a
   * page does not load.
   */
  visit(url: string, isReturn: (address: string) => boolean): Promise<string | undefined> {
    const page = this.windows.open(url, 'SSO', 'hardwareback=no,location=no,zoom=no');
    return new Promise((resolve, reject) => {
      page.on((event) => {
        if (event.type === 'exit') resolve(undefined);
        if (event.type === 'loaderror') {
          reject(new Error(event.message));
          page.close();
        }
        if (event.type !== 'loadstop' || !isReturn(event.url)) return;
        // By these the organisation's own return page knows that an app looks on.
        void page.write('response', 'no');
        void page.write('isMObile', 'yes');
        resolve(event.url);
        page.close();
      });
    });
  }

  /** For an organisation's own page: something to read, which leads to no sign-in. */
  launchThirdpartyURL(address: string): void {
    const page = this.windows.open(address, 'ThirdpartyURL', READING);
    page.on(({ type }) => {
      if (type !== 'loaderror') return;
      this.modal.error(this.translate.instant('Network error ! Please try again.'));
      page.close();
    });
  }
}
