import { inject, Service } from '@angular/core';
import { Network } from '../../device';
import { pauseAfter } from '../../scorm/pauses';

/** What had to wait goes out with each page, when the network returns, and by the clock until nothing waits. */
@Service()
export class LateWork {
  private readonly senders: (() => Promise<boolean>)[] = [];
  private pass?: Promise<void>;
  private later?: ReturnType<typeof setTimeout>;
  /** In a row. */
  private failures = 0;

  constructor() {
    inject(Network).onChange((change) => void (change === 'returned' && this.send()));
  }

  /** For whoever may have something that the server lacks. `send` says whether it still does. */
  add(send: () => Promise<boolean>): this {
    this.senders.push(send);
    return this;
  }

  /** Something waits. */
  wait(): void {
    this.later ??= setTimeout(() => void this.send(), pauseAfter(this.failures));
  }

  send(): Promise<void> {
    clearTimeout(this.later);
    this.later = undefined;
    return (this.pass ??= this.sendAll().finally(() => (this.pass = undefined)));
  }

  private async sendAll(): Promise<void> {
    const tries = this.senders.map((send) =>
      send().catch((failure: unknown) => (console.error(failure), true)),
    );
    const waiting = await Promise.all(tries);
    this.failures = waiting.includes(true) ? this.failures + 1 : 0;
    if (this.failures) this.wait();
  }
}
