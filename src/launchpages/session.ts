import { WatchedTime } from '../scorm/watchedtime.ts';
import { secTOhhmmss } from '../wire/times.ts';

/** How long the learner has watched, and where the film stands. */
export class Session extends WatchedTime {
  /** The play head: seconds, or HH:MM:SS as the launch gave it. */
  position: string;
  /** The server hears of it with the completion. */
  isReported = false;

  constructor(position: string) {
    super();
    this.position = position;
  }

  /** HH:MM:SS */
  getSessionTime(): string {
    return secTOhhmmss(Math.round(this.milliseconds() / 1000));
  }
}
