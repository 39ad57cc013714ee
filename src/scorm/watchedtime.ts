const BEAT_MS = 20_000;
/** Browsers let the timers of hidden pages run once a minute. */
const MOST_MS = 2 * 60_000;

/** How long the learner has watched: without pauses, and without the time that the computer slept under an open film. */
export class WatchedTime {
  private readonly beat = setInterval(() => this.count(), BEAT_MS);
  private watched = 0;
  private countedAt = Date.now();
  private isPaused = false;

  start(): void {
    this.watched = 0;
    this.countedAt = Date.now();
    this.isPaused = false;
  }

  setPaused(isPaused: boolean): void {
    this.count();
    this.isPaused = isPaused;
  }

  milliseconds(): number {
    this.count();
    return this.watched;
  }

  /** For pages that go on without it. */
  end(): void {
    clearInterval(this.beat);
  }

  private count(): void {
    const now = Date.now();
    const passed = now - this.countedAt;
    this.countedAt = now;
    if (!this.isPaused && passed > 0 && passed < MOST_MS) this.watched += passed;
  }
}
