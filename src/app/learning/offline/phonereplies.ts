import { inject, Service } from '@angular/core';
import { firstValueFrom, from, type Observable } from 'rxjs';
import { AppBase } from '../../appbase';
import { LocalBackendService } from '../../appservices/localbackend';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { type Id, rowsOf, sameId } from '../courses/course';
import { newest } from './newest';

interface Owned {
  /** Older apps did not say whose a row is. */
  readonly Ref_UserId?: Id;
  readonly Ref_Domain_ID?: Id;
}

/** Lists of the server that a phone keeps, to show them as they were while it has no network, or one that does not work. */
@Service()
export class PhoneReplies {
  private readonly base = inject(AppBase);
  private readonly files = inject(LocalBackendService);

  /**
   * What the server answers, else what it last answered this learner; then what it says after all. Fails when neither is
   * there. Where a file holds the answers to several questions, `isAsked` tells the rows of this one. `asLeft` brings in what
   * the learner has done since the phone kept them.
   */
  rows<Row extends object>(
    file: string,
    ask: () => Observable<unknown>,
    isAsked?: (row: Row) => boolean,
    asLeft: (rows: readonly Row[]) => readonly Row[] | Promise<readonly Row[]> = (rows) => rows,
  ): Observable<readonly Row[]> {
    const { _commonService } = this.base;
    const owner = {
      Ref_UserId: this.base.session(enAppSession.UserAccountID),
      Ref_Domain_ID: this.base.domainId,
    };
    const isOwn = (row: Owned & Row) => {
      const { Ref_UserId = owner.Ref_UserId, Ref_Domain_ID = owner.Ref_Domain_ID } = row;
      const isOwners = sameId(Ref_UserId, owner.Ref_UserId) && sameId(Ref_Domain_ID, owner.Ref_Domain_ID);
      return isOwners && (isAsked?.(row) ?? true);
    };
    const kept = async () => {
      const rows = listOf<Owned & Row>(await firstValueFrom(this.files.get<unknown>(file)));
      const own = rows.filter(isOwn);
      // An empty file says that there is nothing for this learner.
      if (!own.length && (rows.length || isAsked)) throw new Error(`${file} holds other rows only`);
      return asLeft(own);
    };
    if (!_commonService.isOnLine()) return from(kept());
    const answer = firstValueFrom(ask()).then((reply) => listOf<Row>(reply));
    if (!_commonService.isMobile()) return from(answer);
    const keep = async (rows: readonly Row[]) => {
      const stamped = rows.map((row) => ({ ...row, ...owner }));
      await this.files
        .update<readonly (Owned & Row)[]>(file, (old) => [
          ...rowsOf<Owned & Row>(old).filter((row) => !isOwn(row)),
          ...stamped,
        ])
        .catch(console.error);
      return rows;
    };
    return newest(answer.then(keep), kept);
  }
}

function listOf<Row extends object>(reply: unknown): readonly Row[] {
  if (!Array.isArray(reply)) throw new Error('The reply is no list');
  return rowsOf<Row>(reply);
}
