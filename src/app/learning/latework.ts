import { inject, Service } from '@angular/core';
import { Network } from '../../device';
import { pauseAfter } from '../../scorm/pauses';

/** What had to wait goes out with each page, when the network returns, and by the clock until nothing waits. */
@Service()
export class LateWork {
  private readonly senders: (() => Promise<boolean>)[] = [];
  private pass?: Promise<void>;
  private later?: ReturnType<typeof setTimeout>;
  /** Something has begun to wait since the last pass began, which may have missed it. */
  private isWaiting = false;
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
    this.isWaiting = true;
    this.later ??= setTimeout(() => void this.send(), pauseAfter(this.failures));
  }

  send(): Promise<void> {
    clearTimeout(this.later);
    this.later = undefined;
    return (this.pass ??= oneTabAtATime(() => this.sendAll()).finally(() => (this.pass = undefined)));
  }

  private async sendAll(): Promise<void> {
    this.isWaiting = false;
    const tries = this.senders.map((send) =>
      send().catch((failure: unknown) => (console.error(failure), true)),
    );
    const waiting = await Promise.all(tries);
    this.failures = waiting.includes(true) ? this.failures + 1 : 0;
    if (this.failures || this.isWaiting) this.wait();
  }
}

/** Tabs have the same to send, and hear at the same time that the network is back. */
const oneTabAtATime = (work: () => Promise<void>): Promise<void> =>
  // Browsers have no locks without https.
  navigator.locks?.request('late work', work) ?? work();
