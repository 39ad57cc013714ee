import { secTOhhmmss } from '../wire/times.ts';

/** How long the learner has watched, without the pauses, and where the film stands. */
export class Session {
  /** The play head: seconds, or HH:MM:SS as the launch gave it. */
  position: string;
  /** The server hears of it with the completion. */
  isReported = false;
  private startedAt = Date.now();
  private pausedSeconds = 0;
  private pausedAt: number | undefined;

  constructor(position: string) {
    this.position = position;
  }

  start(): void {
    this.startedAt = Date.now();
    this.pausedSeconds = 0;
    this.pausedAt = undefined;
  }

  setPaused(isPaused: boolean): void {
    if (isPaused) this.pausedAt ??= Date.now();
    else {
      this.pausedSeconds += this.openPause();
      this.pausedAt = undefined;
    }
  }

  /** HH:MM:SS */
  getSessionTime(): string {
    const open = Math.round((Date.now() - this.startedAt) / 1000);
    return secTOhhmmss(Math.max(open - this.pausedSeconds - this.openPause(), 0));
  }

  private openPause(): number {
    return this.pausedAt === undefined ? 0 : Math.floor((Date.now() - this.pausedAt) / 1000);
  }
}
