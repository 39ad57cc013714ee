import { hhmmssTOsec, secTOhhmmss } from '../wire/times.ts';
import { FilmFrame } from './filmframe.ts';
import { videoFrame } from './mediaelements.ts';
import { write } from './page.ts';
import type { Session } from './session.ts';

/**
 * A film of the film host. It goes on where the learner left it, and until the course is completed the learner can
 * only play and pause it: a cover lies over the frame, and the host's own controls are off.
 */
export class Film {
  private readonly holder: HTMLElement;
  private readonly address: string;
  private readonly session: Session;
  private readonly setCompletion: () => void;
  private resumeAt: number;
  private readonly button = document.createElement('input');
  private readonly cover = document.createElement('div');
  private player: FilmFrame | undefined;
  /** The player has reached the place where the film goes on; from now on the learner watches. */
  isResumed = false;
  private isPlaying = false;
  private isPausedByBlur = false;

  constructor(holder: HTMLElement, address: string, session: Session, setCompletion: () => void) {
    this.holder = holder;
    this.address = address;
    this.session = session;
    this.setCompletion = setCompletion;
    this.resumeAt = hhmmssTOsec(session.position);
    session.position = String(this.resumeAt);

    this.button.type = 'image';
    this.button.id = 'playpause';
    this.cover.className = 'playpauseHolder';
    this.cover.append(this.button);
    this.cover.addEventListener('click', () => (this.isPlaying ? this.player?.pause() : this.play()));
    this.showState(false);
    window.addEventListener('blur', () => setTimeout(() => this.leave()));
    window.addEventListener('focus', () => this.comeBack());
  }

  initVimeo(isCompleted: boolean): void {
    const frame = videoFrame(withControls(this.address, isCompleted), '100%');
    const player = new FilmFrame(frame, {
      ready: async () => {
        // Whoever stopped on the last picture has seen it all, and begins anew.
        if (isCompleted && this.resumeAt > (await player.getDuration()) - 1) this.resumeAt = 0;
        this.seek();
        this.play();
      },
      play: () => this.showState(true),
      pause: () => this.showState(false),
      timeupdate: (seconds) => this.moveTo(seconds),
      ended: (seconds) => {
        this.setPlayheadPosition(seconds);
        this.setCompletion();
      },
    });
    this.player = player;
    this.holder.replaceChildren(frame, ...(isCompleted ? [] : [this.cover]));
  }

  /** The course is completed now: the learner may wind the film. What is played again changes nothing. */
  resetVimeoPlayerWithControls(): void {
    this.player?.release();
    this.player = undefined;
    this.holder.replaceChildren(videoFrame(withControls(this.address, true), '100%'));
  }

  private showState(isPlaying: boolean): void {
    this.isPlaying = isPlaying;
    this.session.setPaused(!isPlaying);
    this.button.src = isPlaying ? 'pause.png' : 'play.png';
    this.button.alt = isPlaying ? 'Pause' : 'Play';
    this.cover.toggleAttribute('data-playing', isPlaying);
  }

  private play(): void {
    this.player?.play().catch((refusal: unknown) => console.warn(String(refusal))); // the learner starts it by the button
  }

  private seek(): void {
    this.player?.setCurrentTime(Math.max(this.resumeAt - 0.1, 0));
  }

  private moveTo(seconds: number): void {
    if (this.isResumed) {
      this.setPlayheadPosition(seconds);
      return;
    }
    // Some players only keep a position once they play.
    this.isResumed = true;
    this.session.start();
    this.seek();
  }

  private setPlayheadPosition(seconds: number): void {
    this.session.position = String(seconds);
    if (this.session.isReported) return;
    write('CurrentSessionTime', this.session.getSessionTime());
    write('TotalAccessTime', secTOhhmmss(seconds));
  }

  private leave(): void {
    // A click into the frame takes the focus too, but the learner is still here.
    if (document.hasFocus() || !this.isPlaying || !this.isResumed) return;
    this.isPausedByBlur = true;
    this.player?.pause();
  }

  private comeBack(): void {
    if (this.isPausedByBlur) this.play();
    this.isPausedByBlur = false;
  }
}

const withControls = (address: string, isCompleted: boolean): string =>
  `${address}${address.includes('?') ? '&' : '?'}controls=${isCompleted ? 1 : 0}`;
