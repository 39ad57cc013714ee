import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { inTime } from '../../api/intime';
import { AppBase } from '../../appbase';
import { LocalBackendService } from '../../appservices/localbackend';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { type Id, rowsOf, sameId } from '../courses/course';

interface Owned {
  /** Older apps did not say whose a row is. */
  readonly Ref_UserId?: Id;
  readonly Ref_Domain_ID?: Id;
}

/** After that the learner sees what the phone has; the server's answer is still kept for the next time. */
const PATIENCE_MS = 3000;

/** Lists of the server that a phone keeps whole, to show them as they were while it is off line. */
@Service()
export class PhoneReplies {
  private readonly base = inject(AppBase);
  private readonly files = inject(LocalBackendService);

  /**
   * What the server answers, else what it last answered this learner: off line, and where the network does not work.
   * `isAsked` tells the rows of this question from others in the file. Rejects when neither is there.
   */
  async rows<Row extends object>(
    file: string,
    ask: () => Observable<unknown>,
    isAsked: (row: Row) => boolean = () => true,
  ): Promise<readonly Row[]> {
    const { _commonService } = this.base;
    const owner = {
      Ref_UserId: this.base.session(enAppSession.UserAccountID),
      Ref_Domain_ID: this.base.domainId,
    };
    const isOwn = ({ Ref_UserId = owner.Ref_UserId, Ref_Domain_ID = owner.Ref_Domain_ID }: Owned) =>
      sameId(Ref_UserId, owner.Ref_UserId) && sameId(Ref_Domain_ID, owner.Ref_Domain_ID);
    const kept = async () => {
      const rows = listOf<Row & Owned>(await firstValueFrom(this.files.get<unknown>(file)));
      const own = rows.filter((row) => isOwn(row) && isAsked(row));
      if (rows.length && !own.length) throw new Error(`${file} holds other learners' rows only`);
      return own;
    };
    if (!_commonService.isOnLine()) return kept();
    const answer = inTime(ask()).then((reply) => listOf<Row & Owned>(reply));
    if (!_commonService.isMobile()) return answer;
    const stored = answer.then(async (rows) => {
      const stamped = rows.map((row) => ({ ...row, ...owner }));
      await this.files
        .update<readonly Owned[]>(file, (old) => [
          ...rowsOf<Owned>(old).filter((row) => !isOwn(row)),
          ...stamped,
        ])
        .catch(console.error);
      return rows;
    });
    const enough = new Promise<undefined>((goOn) => setTimeout(goOn, PATIENCE_MS));
    const rows = await Promise.race([stored.catch(() => undefined), enough]);
    if (rows) return rows;
    const own = await kept().catch(() => []);
    return own.length ? own : stored;
  }
}

function listOf<Row extends object>(reply: unknown): readonly Row[] {
  if (!Array.isArray(reply)) throw new Error('The reply is no list');
  return rowsOf<Row>(reply);
}
