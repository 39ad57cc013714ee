import type { Learner, Tenant, World } from './world.ts';

/** What a call of the interface gets to work with. */
export type Call = {
  readonly world: World;
  /** The organisation that the call concerns. */
  readonly tenant: Tenant;
  /** The host name and port that the browser used: addresses in replies lead back there, but name no "www.". */
  readonly host: string;
  /** Where courses play: for a phone that is the organisation's server, not its app. */
  readonly playHost: string;
  readonly query: Fields;
  readonly body: Fields;
  readonly headers: Readonly<Record<string, string | string[] | undefined>>;
  readonly learner?: Learner;
  /** A launch page calls, not the client. */
  readonly fromLaunchPage: boolean;
};
export type LearnerCall = Call & { readonly learner: Learner };

/** Who may call: a learner, any client that signs, a client that names the key, or anybody. */
export type Access = 'learner' | 'signed' | 'key' | 'open';
export type Entry = { readonly access: Access; readonly answer: (call: LearnerCall) => unknown };
/** "METHOD path below the interface's root" -> what answers it. The answer is sent as JSON. */
export type Calls = Readonly<Record<string, Entry>>;

export const forLearner = (answer: (call: LearnerCall) => unknown): Entry => ({ access: 'learner', answer });
export const signed = (answer: (call: Call) => unknown): Entry => ({ access: 'signed', answer });
export const withKey = (answer: (call: Call) => unknown): Entry => ({ access: 'key', answer });
export const open = (answer: (call: Call) => unknown): Entry => ({ access: 'open', answer });

/** A call that gets no answer but a reason. */
export class Refusal extends Error {
  readonly status: number;
  constructor(status: number, reason: string) {
    super(reason);
    this.status = status;
  }
}

/** Named values of a query or a body. Asking for one that is not there refuses the call and says which. */
export class Fields {
  readonly all: Readonly<Record<string, unknown>>;
  private readonly place: string;

  constructor(values: unknown, place: string) {
    this.all = values && typeof values === 'object' ? (values as Record<string, unknown>) : {};
    this.place = place;
  }

  has(name: string): boolean {
    return Object.hasOwn(this.all, name);
  }

  text(name: string): string {
    if (!this.has(name)) {
      const near = Object.keys(this.all).find((other) => other.toLowerCase() === name.toLowerCase());
      throw new Refusal(400, `The ${this.place} has no "${name}"${near ? `, only "${near}"` : ''}.`);
    }
    return String(this.all[name] ?? '');
  }

  number(name: string): number {
    const value = this.text(name);
    if (value.trim() === '' || !Number.isFinite(Number(value)))
      throw new Refusal(400, `"${name}" in the ${this.place} is no number but "${value}".`);
    return Number(value);
  }

  /** Date and time as "6/24/2019 6:24:01 PM", whatever the learner's device writes. */
  moment(name: string): Date {
    const value = this.text(name);
    const date = new Date(value);
    if (
      !/^\d+\/\d+\/\d{4} \d+:\d\d:\d\d [AP]M$/.test(value) ||
      !(Math.abs(date.getFullYear() - new Date().getFullYear()) < 2)
    )
      throw new Refusal(400, `"${name}" in the ${this.place} is no moment of these days but "${value}".`);
    return date;
  }
}
