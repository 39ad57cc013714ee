import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { FileOpener, Files, Windows } from '../../device';
import { ModalService } from '../appservices/modal';
import { CommonService } from '../common/common';
import { fitsViewer } from '../shared/viewer/mediakind';

/** Shows what lies at the address in the viewer of the screen. */
type Show = (address: string) => void;

/**
 * Opens documents wherever they can be seen: in the screen's viewer, in an app of the phone, or beside the page. Says
 * whether it did; the learner has read why not.
 */
@Service()
export class OpenDocument {
  private readonly common = inject(CommonService);
  private readonly files = inject(Files);
  private readonly messages = inject(ModalService);
  private readonly opener = inject(FileOpener);
  private readonly translate = inject(TranslateService);
  private readonly windows = inject(Windows);

  /** One of the server. Call it with the learner's click: browsers block windows that open later. */
  ofServer(address: string, show?: Show): boolean {
    if (!show || !fitsViewer(address))
      return this.windows.openSystemBrowser(address) || this.refuse('DOCUMENTWINDOWBLOCKED');
    // Apple phones show a PDF better than a page does.
    if (/\.pdf$/i.test(new URL(address, document.baseURI).pathname) && this.common.onlyforIos())
      this.windows.open(address, '_blank', 'location=no');
    else show(address);
    return true;
  }

  /** One that the phone keeps: its path below the app's own folder, or its whole address. */
  async ofPhone(path: string, show: Show): Promise<boolean> {
    const address = /^[a-z]+:/i.test(path) ? path : this.files.address(path);
    if (fitsViewer(address)) {
      show(address);
      return true;
    }
    return this.opener.open(path, this.common.getMIMEtype(path.split('.').pop() ?? '')).then(
      () => true,
      () => this.refuse('NOAPPFORDOCUMENT'),
    );
  }

  private refuse(key: string): false {
    this.messages.error(this.translate.instant(key));
    return false;
  }
}
