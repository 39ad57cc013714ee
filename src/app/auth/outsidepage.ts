import { inject, Service } from '@angular/core';
import { Windows } from '../../device';

/** On a phone: pages of another site above the app, on which the learner says who they are. */
@Service()
export class OutsidePage {
  private readonly windows = inject(Windows);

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
}
