import { inject } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { LocalBackendService } from '../../appservices/localbackend';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { rowsOf, sameId } from '../courses/course';

/** A learner of a tenant. Several may take turns on one phone. */
export interface Owner {
  readonly user: string;
  readonly domain: string;
}

/** Where rows lie, and what they are told apart by. */
export interface RowsPlace<Row> {
  readonly file: string;
  /** The member of the file's object that is the list. Without it the file is the list. */
  readonly member?: string;
  /** For rows inside the list's rows: the member that holds them, and a field by which both belong together. */
  readonly within?: { readonly member: string; readonly by: keyof Row & string };
  /** Rows of one learner that agree in these fields are the same. */
  readonly key: readonly (keyof Row & string)[];
  /** The field that names the learner; "Ref_UserId" unless said. */
  readonly user?: keyof Row & string;
  /** The field that names the tenant; "Ref_Domain_ID" unless said, null where there is none. */
  readonly domain?: (keyof Row & string) | null;
  /** What the learner changes off line. While it waits no reply touches it; unless said, nothing of the row. */
  readonly learnersOwn?: readonly (keyof Row & string)[];
  /** A field that reaches the server by itself. While the row has it, the row is needed. */
  readonly travelsApart?: keyof Row & string;
  /**
   * Every row waits, and leaves the list once the server has it. One that names no learner, as older apps left them,
   * is sent by whoever signs in.
   */
  readonly isQueue?: boolean;
}

export interface MergeRule<Row> {
  /**
   * Makes a row of the stored one, if there is one, and the server's; `all` are the learner's so far. Unless said, the
   * server's fields win.
   */
  readonly join?: (old: Row | undefined, now: Row, all: readonly Row[]) => Row;
  /** What becomes of a stored row that the reply does not hold: undefined removes it. Unless said, it stays. */
  readonly gone?: (old: Row) => Row | undefined;
}

/**
 * The learner's own rows in a file that all learners of the phone share; the others' stay as they are. A row with
 * `IsSyn` "0" waits to be sent.
 *
 * ```ts
 * private readonly courses = new PhoneRows<VorodeCourse>({
 *   file: 'courseList.json', member: 'courses', key: ['id'],
 *   learnersOwn: ['courseStatus', 'Score', 'lastAccessedDate', 'TotalAccessTime', 'CurrentSessionTime'],
 * });
 *
 * await this.courses.change(({ id }) => sameId(id, 7), { courseStatus: 'Completed', IsSyn: '0' });
 * const left = await this.courses.upload((row) => firstValueFrom(this.postStatus(row)));
 * const reply = await firstValueFrom(this.latest());
 * await this.courses.merge(reply.courses, { join: (old, now) => ({ ...old, ...now, Active: '1' }) });
 * ```
 *
 * Whatever changes the file rejects when the phone did not keep it. Nothing holds the file's content while the server
 * is asked. Work that may outlast the sign-in takes its `owner()` first and hands it on.
 */
export class PhoneRows<Row extends object> {
  private readonly files = inject(LocalBackendService);
  private readonly session = inject(AppSessionObject);
  private readonly user: string;
  private readonly domain: string | null;
  private lastUpload: Promise<unknown> = Promise.resolve();
  /** Rows of any list that the server has taken. */
  private static sent = 0;

  constructor(private readonly place: RowsPlace<Row>) {
    this.user = place.user ?? 'Ref_UserId';
    this.domain = place.domain === undefined ? 'Ref_Domain_ID' : place.domain;
  }

  /** The signed-in learner. */
  owner(): Owner {
    return {
      user: this.session.text(enAppSession.UserAccountID),
      domain: this.session.text(enAppSession.domainID),
    };
  }

  /** To be asked before a call in that learner's name: calls are signed by whoever is signed in when they leave. */
  isSignedIn(owner: Owner): boolean {
    return JSON.stringify(this.owner()) === JSON.stringify(owner);
  }

  /**
   * What the server says to the learner. Where it has taken results meanwhile it is asked again: the answer may not know
   * of them, and nothing spares them any more.
   */
  async ask<T>(request: Observable<T>, owner: Owner): Promise<T> {
    if (!this.isSignedIn(owner)) throw new Error('The answer would be for another learner');
    const { sent } = PhoneRows;
    const reply = await firstValueFrom(request);
    return sent === PhoneRows.sent ? reply : this.ask(request, owner);
  }

  /** The learner's rows, or with "all" everybody's. A missing file holds none. */
  async own(owner: Owner | 'all' = this.owner()): Promise<readonly Row[]> {
    return this.ownIn(await firstValueFrom(this.files.get<object>(this.place.file)).catch(() => null), owner);
  }

  /** For who has read the file already: a long list takes its time. */
  ownIn(content: object | null, owner: Owner | 'all' = this.owner()): readonly Row[] {
    return this.rowsIn(content).filter((row) => this.isOf(owner, row));
  }

  /** Changes the rows that are meant: the learner's own, or with "all" everybody's. */
  async change(
    isMeant: (row: Row) => boolean,
    changes: Partial<Row> | ((row: Row) => Partial<Row>),
    owner: Owner | 'all' = this.owner(),
  ): Promise<void> {
    await this.update((rows) => {
      const next = rows.map((row) =>
        this.isOf(owner, row) && isMeant(row)
          ? { ...row, ...(typeof changes === 'function' ? changes(row) : changes) }
          : row,
      );
      return next.some((row, at) => row !== rows[at]) ? next : undefined;
    });
  }

  /** Adds a row, also beside one of the same key. */
  async add(row: Row, owner = this.owner()): Promise<void> {
    await this.update((rows) => [...rows, this.stamped(row, owner)]);
  }

  /** Changes the own row of the same key, or adds one. */
  async save(row: Row, owner = this.owner()): Promise<void> {
    const isSame = (other: Row) => this.isOf(owner, other) && this.keyOf(other) === this.keyOf(row);
    await this.update((rows) =>
      rows.some(isSame)
        ? rows.map((old) => (isSame(old) ? { ...old, ...row } : old))
        : [...rows, this.stamped(row, owner)],
    );
  }

  /** Takes over the server's rows. One that waits is never removed, and keeps what the learner did. */
  async merge(reply: readonly Row[], rule: MergeRule<Row> = {}, owner = this.owner()): Promise<void> {
    const { join = (old, now) => ({ ...old, ...now }), gone = (old) => old } = rule;
    const replied = new Map(reply.map((row) => [this.keyOf(row), row]));
    await this.update((rows) => {
      const added = new Map(replied);
      const all = rows.filter((row) => this.isOf(owner, row));
      const merged = rows.flatMap((old) => {
        if (!this.isOf(owner, old)) return old;
        const now = replied.get(this.keyOf(old));
        added.delete(this.keyOf(old));
        const next = now ? this.stamped(join(old, now, all), owner) : gone(old);
        return this.isWaiting(old) ? this.spared(old, next) : (next ?? []);
      });
      return [...merged, ...[...added.values()].map((now) => this.stamped(join(undefined, now, all), owner))];
    });
  }

  /** Own rows that the server does not have yet. */
  async waiting(owner = this.owner()): Promise<readonly Row[]> {
    return (await this.own(owner)).filter((row) => this.isWaiting(row));
  }

  /**
   * The server has taken these rows, as `waiting` or `upload` gave them. One that the learner has changed since then
   * waits on. For rows that go out together; with other `changes` than the mark for a row that takes several calls.
   */
  async taken(sent: readonly Row[], changes: object = { IsSyn: '1' }): Promise<void> {
    PhoneRows.sent += sent.length;
    await this.update((rows) => {
      const next = [...rows];
      for (const row of sent) {
        const state = this.stateOf(row);
        const at = next.findIndex((other) => this.isWaiting(other) && this.stateOf(other) === state);
        if (at < 0) continue;
        const after = { ...next[at], ...changes };
        next.splice(at, 1, ...(this.place.isQueue && !this.isWaiting(after) ? [] : [after]));
      }
      return next;
    });
  }

  /**
   * Sends what waits, row by row, and marks each as soon as the server has it; a refused one waits on. Resolves with
   * the number of those. Ends early when the learner signs out: the calls would go out in another's name.
   */
  upload(send: (row: Row) => Promise<unknown>): Promise<number> {
    const upload = this.lastUpload.then(async () => {
      const owner = this.owner();
      for (const row of await this.waiting(owner)) {
        if (!this.isSignedIn(owner)) break;
        const isTaken = await send(row).then(
          () => true,
          () => false,
        );
        if (isTaken) await this.taken([row]);
      }
      return (await this.waiting(owner)).length;
    });
    this.lastUpload = upload.catch(() => undefined);
    return upload;
  }

  /** Empties the file but for rows that wait, in whosever name. */
  async keepWaiting(): Promise<void> {
    await this.files.update<object>(this.place.file, (content) => {
      const isNeeded = (row: Row) => this.isWaiting(row) || !!(row as Fields)[this.place.travelsApart ?? ''];
      return content ? this.contentWith(null, this.rowsIn(content).filter(isNeeded)) : undefined;
    });
  }

  private async update(change: (rows: readonly Row[]) => readonly Row[] | undefined): Promise<void> {
    await this.files.update<object>(this.place.file, (content) => {
      const rows = change(this.rowsIn(content));
      return rows && this.contentWith(content, rows);
    });
  }

  private rowsIn(content: object | null): readonly Row[] {
    const { within } = this.place;
    if (!within) return rowsOf<Row>(this.listIn(content));
    return rowsOf<Fields>(this.listIn(content)).flatMap((outer) =>
      rowsOf<Row>(outer[within.member]).map((row) => ({ ...picked(outer, this.shared(within.by)), ...row })),
    );
  }

  private contentWith(content: object | null, rows: readonly Row[]): object {
    const { member, within } = this.place;
    const list = !within
      ? rows
      : rowsOf<Fields>(this.listIn(content)).map((outer) => {
          const inside = rows.filter((row) =>
            this.shared(within.by).every((name) => sameId((row as Fields)[name], outer[name])),
          );
          // By this mark other versions of the app find what waits inside.
          const IsSyn = inside.some((row) => this.isWaiting(row)) ? '0' : '1';
          return { ...outer, [within.member]: inside, IsSyn };
        });
    return member ? { ...content, [member]: list } : list;
  }

  private listIn(content: object | null): unknown {
    return this.place.member ? (content as Fields | null)?.[this.place.member] : content;
  }

  private shared(by: string): readonly string[] {
    return [by, this.user, ...(this.domain ? [this.domain] : [])];
  }

  private isOf(owner: Owner | 'all', row: Row): boolean {
    if (owner === 'all') return true;
    const { [this.user]: user, [this.domain ?? '']: domain } = row as Fields;
    const isLearners = sameId(user, owner.user) || (!!this.place.isQueue && user === undefined);
    return isLearners && (!this.domain || sameId(domain, owner.domain));
  }

  private stamped(row: Row, owner: Owner): Row {
    if (this.isOf(owner, row) && this.user in row) return row;
    return { ...row, [this.user]: owner.user, ...(this.domain && { [this.domain]: owner.domain }) };
  }

  private isWaiting(row: Row): boolean {
    const mark = (row as Fields)['IsSyn'];
    return this.place.isQueue ? mark !== '1' : mark === '0';
  }

  private spared(old: Row, next = old): Row {
    const { learnersOwn } = this.place;
    return learnersOwn ? { ...next, ...picked(old, [...learnersOwn, 'IsSyn']) } : old;
  }

  private keyOf(row: Row): string {
    return JSON.stringify(this.place.key.map((name) => String(row[name])));
  }

  /** What has to be the same for a row to be the one that was sent. */
  private stateOf(row: Row): string {
    const { key, learnersOwn } = this.place;
    const names = learnersOwn && [...key, this.user, this.domain ?? '', ...learnersOwn];
    return JSON.stringify(names ? names.map((name) => (row as Fields)[name]) : row);
  }
}

type Fields = Readonly<Record<string, unknown>>;

/** The fields that the row has. */
export function picked(row: object, names: readonly string[]): object {
  return Object.fromEntries(Object.entries(row).filter(([name]) => names.includes(name)));
}
