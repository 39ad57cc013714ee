import { Service } from '@angular/core';

const PATIENCE_MS = 15_000;

/** Work in the learner's name that has to end before the sign-out, such as uploads: it takes away what signs them. */
@Service()
export class LastWork {
  private readonly running = new Set<Promise<unknown>>();

  add(work: Promise<unknown>): void {
    const ended: Promise<unknown> = work.catch(() => undefined).then(() => this.running.delete(ended));
    this.running.add(ended);
  }

  isUnderWay(): boolean {
    return this.running.size > 0;
  }

  /** Settles when nothing is under way any more, at the latest after a while. */
  async done(): Promise<void> {
    await Promise.race([
      Promise.all(this.running),
      new Promise((goOn) => setTimeout(goOn, this.running.size && PATIENCE_MS)),
    ]);
  }
}
