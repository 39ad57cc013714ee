import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { AppBase } from '../../appbase';
import { LocalBackendService } from '../../appservices/localbackend';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { rowsOf, sameId } from '../courses/course';

/** Lists of the server that a phone keeps whole, to show them as they were while it is off line. */
@Service()
export class PhoneReplies {
  private readonly base = inject(AppBase);
  private readonly files = inject(LocalBackendService);

  /**
   * On line what the server answers, else what it last answered this learner. Rejects when neither is there, or when
   * another learner has asked since: a file holds the list of one.
   */
  async rows<Row extends object>(file: string, ask: () => Observable<unknown>): Promise<readonly Row[]> {
    const { _commonService } = this.base;
    const owner = { Ref_UserId: this.base.session(enAppSession.UserAccountID) };
    const isOnLine = _commonService.isOnLine();
    const reply = await firstValueFrom(isOnLine ? ask() : this.files.get<unknown>(file));
    if (!Array.isArray(reply)) throw new Error('The reply is no list');
    const rows = rowsOf<Row & Partial<typeof owner>>(reply);
    if (!isOnLine) {
      // Older apps did not say whose they are.
      const isOwn = rows.every(({ Ref_UserId: id = owner.Ref_UserId }) => sameId(id, owner.Ref_UserId));
      if (!isOwn) throw new Error(`${file} is another learner's`);
    } else if (_commonService.isMobile()) {
      const stamped = rows.map((row) => ({ ...row, ...owner }));
      await this.files.set(stamped, file).catch(console.error);
    }
    return rows;
  }
}
