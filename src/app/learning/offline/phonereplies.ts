import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { AppBase } from '../../appbase';
import { LocalBackendService } from '../../appservices/localbackend';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { type Id, rowsOf, sameId } from '../courses/course';

interface Owned {
  /** Older apps did not say whose a row is. */
  readonly Ref_UserId?: Id;
  readonly Ref_Domain_ID?: Id;
}

/** Lists of the server that a phone keeps whole, to show them as they were while it is off line. */
@Service()
export class PhoneReplies {
  private readonly base = inject(AppBase);
  private readonly files = inject(LocalBackendService);

  /** On line what the server answers, else what it last answered this learner. Rejects when neither is there. */
  async rows<Row extends object>(file: string, ask: () => Observable<unknown>): Promise<readonly Row[]> {
    const { _commonService } = this.base;
    const owner = {
      Ref_UserId: this.base.session(enAppSession.UserAccountID),
      Ref_Domain_ID: this.base.domainId,
    };
    const isOwn = ({ Ref_UserId = owner.Ref_UserId, Ref_Domain_ID = owner.Ref_Domain_ID }: Owned) =>
      sameId(Ref_UserId, owner.Ref_UserId) && sameId(Ref_Domain_ID, owner.Ref_Domain_ID);
    const isOnLine = _commonService.isOnLine();
    const reply = await firstValueFrom(isOnLine ? ask() : this.files.get<unknown>(file));
    if (!Array.isArray(reply)) throw new Error('The reply is no list');
    const rows = rowsOf<Row & Owned>(reply);
    if (!isOnLine) {
      const own = rows.filter(isOwn);
      if (rows.length && !own.length) throw new Error(`${file} holds other learners' rows only`);
      return own;
    }
    if (_commonService.isMobile()) {
      const stamped = rows.map((row) => ({ ...row, ...owner }));
      await this.files
        .update<readonly Owned[]>(file, (old) => [
          ...rowsOf<Owned>(old).filter((row) => !isOwn(row)),
          ...stamped,
        ])
        .catch(console.error);
    }
    return rows;
  }
}
