import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, type Observable, Subject } from 'rxjs';
import { Network } from '../../../../device';
import { mayHaveArrived } from '../../../api/intime';
import { AppBase } from '../../../appbase';

interface Letter {
  /** The id of the ticket that it answers; empty for a new one. */
  readonly ticket: string;
  /** Gives the attachment's address, the empty text without one, and undefined when it can't go along. */
  readonly attachment: () => Promise<string | undefined>;
  readonly post: (fileUrl: string) => Observable<unknown>;
  /** What the learner reads, as translation keys. */
  readonly texts: { readonly sent: string; readonly notSent: string; readonly unknown: string };
  /** Brings the screen up to date after a failure, and says whether it tells the learner the reason. */
  readonly lookAgain?: () => Promise<boolean>;
}

/** Sends tickets and replies, and tells what became of them wherever the learner is by then. */
@Service({ autoProvided: false })
export class Outbox {
  private readonly _base = inject(AppBase);
  private readonly network = inject(Network);
  private readonly translate = inject(TranslateService);
  /** Those that the server has taken, for whichever screen the learner looks at. */
  readonly sent = new Subject<Letter>();

  /** Says whether the server has taken it. */
  async send(letter: Letter): Promise<boolean> {
    const { _globalErrorHandler, _modalService } = this._base;
    const { attachment, post, texts } = letter;
    let isUnderWay = false;
    try {
      const address = await attachment();
      if (address === undefined) return false;
      isUnderWay = this.network.type !== 'none';
      await firstValueFrom(post(address));
    } catch (error) {
      _globalErrorHandler.logError(error, 'supportmodule', 'outbox', 'send()', location.href);
      const isUnknown = isUnderWay && mayHaveArrived(error);
      const isTold = letter.lookAgain?.();
      if (isUnknown || !(await isTold))
        _modalService.error(this.translate.instant(isUnknown ? texts.unknown : texts.notSent));
      return false;
    }
    this.sent.next(letter);
    return true;
  }
}
