/* Narration and video: what follows the narration, the time bar, play and pause. */

/** Its screen ends by itself, whatever the narration does. */
const DECLARATION_MODULE = 14;

/** Makes the engine the only one to follow the narration. Screens add handlers of their own when they are built. */
function followNarration(): void {
  relisten('.audioPlayer', 'timeupdate', ({ currentTarget }) =>
    updateTrackTime(currentTarget as HTMLAudioElement),
  );
}

/** Runs several times a second while a narration plays. Its first run builds the screen. */
function updateTrackTime(audio: HTMLAudioElement): void {
  const total = Math.floor(audio.duration);
  currehntTim = Math.floor(audio.currentTime);
  updateProgressBar(currehntTim, total, audio);
  if (currehntTim === 0)
    setStyle('.timeBar', { transition: 'none', ...(!fileTemplateType && { width: '0%' }) });

  if (audioLoaded && audio.currentTime > 0) {
    audioCounter += 1;
    if (audioCounter === 1) {
      hideLoader();
      if (prevAttempt !== '1') removeblinkerMyNextButton();
      loadPages(template, topicData, topicTemplateId, templateAudio, USERSTATE, xmlName);
    }
  }
  if (audio.currentTime >= 1) hideLoader();

  audioComplete = currehntTim !== 0 && currehntTim >= total;
  if (audioComplete && opensWithNarration()) {
    unlisten(audio, 'timeupdate');
    blinkEnableMyNextButton();
  }
}

/** Whether the end of the narration is the end of the screen; other screens say so themselves. */
function opensWithNarration(): boolean {
  const { interactiveLocknext, forcelockNext } = getCurrentScreen();
  return (
    topicTemplateId !== 'VideoTemplate.html' &&
    !USERSTATE.assessment &&
    USERSTATE.module !== DECLARATION_MODULE &&
    [interactiveLocknext, forcelockNext, lastScreen].every((locked) => locked !== 'true')
  );
}

function updateProgressBar(current: number, total: number, audio: HTMLAudioElement): void {
  if (Rules.isAssessment(getCurrentTopic())) return;
  if (fileTemplateType) {
    const heard = currTotalDurationArr.filter(([, done]) => done === 1);
    const playsAgain = heard.some(([seconds]) => seconds === audio.duration);
    current = totalSeconds(heard) + (playsAgain ? 0 : current);
    total = totalSeconds(currTotalDurationArr);
  } else if (!sliderEnabled) {
    return;
  }
  const percent = Math.round((current / total) * 100);
  if (Number.isFinite(percent)) setStyle('.timeBar', { width: `${percent}%`, transition: 'all 1s linear' });
  setText('#startfile span', timeConvertSecToTime(Math.floor(current)));
  setText('#endfile span', timeConvertSecToTime(Math.floor(total) || 0));
}

function timeConvertSecToTime(seconds: number): string {
  return Rules.playTime(seconds);
}

/** The hours are not shown. */
function timeFormatConvert(hours: number, minutes: number, seconds: number): string {
  return timeConvertSecToTime((hours * 60 + minutes) * 60 + seconds);
}

/** Counts the file that the narration element holds as heard; the time bar jumps there. */
function markCompleteAudioTrack(audio: HTMLAudioElement): void {
  setStyle('.timeBar', { transition: 'none' });
  UpdateAudioTrackClose(audio);
}

/** The same, with a time bar that glides. */
function UpdateAudioTrackClose(audio: HTMLAudioElement): void {
  const file = audio.src.split('/').at(-1);
  for (const track of currTotalDurationArr) if (track[2] === file) track[1] = 1;
  const heard = currTotalDurationArr.filter(([, done]) => done === 1);
  updateSlider(Math.round((totalSeconds(heard) / totalSeconds(currTotalDurationArr)) * 100));
}

function updateSlider(percent: number): void {
  setStyle('.timeBar', { width: `${Math.min(percent, 100)}%` });
}

function totalSeconds(files: typeof currTotalDurationArr): number {
  return files.map(([seconds]) => seconds).reduce(getSum, 0);
}

function getSum(total: number, number: number): number {
  return total + number;
}

/** Stands the screen still. The frame, its panels and a blinking Next go on. */
function pauseAllAnim(): void {
  pauseMedia('.audioPlayer, .videoPlayer');
  show('.ContentOverlay');
  addClass('.template-container', 'paused');
}

function standsStill(): boolean {
  return document.querySelector('.ContentOverlay:not([hidden])') !== null;
}

/** The device stops a sound too, for a call or by a button of the headset, and goes on with it: so does the screen. */
function followDevice({ target }: Event): void {
  const { ended, paused, src } = target as HTMLMediaElement;
  const control = document.querySelector<HTMLElement>('#play_pause:enabled');
  // Events come late, and after the course's own clicks too: only what the sound does by now counts.
  if (!control || control.classList.contains('playing') !== paused || ended || !src) return;
  if (paused ? standsStill() : isPanelOpen()) return;
  if (!Rules.isAssessment(getCurrentTopic())) control.click();
}

/** Goes on where the screen stood; what has ended stays ended. */
function playAllAnim(): void {
  hide('.ContentOverlay');
  removeClass('.template-container', 'paused');
  playMedia(
    all('.audioPlayer').filter((audio) => audio.hasAttribute('src') && !(audio as HTMLAudioElement).ended),
  );
  if (!videoEnded) playMedia('.videoPlayer');
}

/** An animation with a page of its own, in the frame that a screen keeps for it. */
interface HostedAnimation {
  readonly stage: object;
  readonly Ticker: Record<'addEventListener' | 'removeEventListener', (type: 'tick', stage: object) => void>;
  readonly sndRef?: { paused: boolean };
  addPlayPauseListener(): void;
  removePlayPauseListener(): void;
}

function hostedAnimation(): HostedAnimation | undefined {
  const frame = document.querySelector<HTMLIFrameElement>('#contentHolderIFrame');
  return (frame?.contentWindow as HostedAnimation | null | undefined) ?? undefined;
}

function pauseIFrameAnim(): void {
  const animation = hostedAnimation();
  if (!animation) return;
  animation.Ticker.removeEventListener('tick', animation.stage);
  if (animation.sndRef) animation.sndRef.paused = true;
  animation.removePlayPauseListener();
}

function playIFrameAnim(): void {
  const animation = hostedAnimation();
  if (!animation) return;
  animation.Ticker.addEventListener('tick', animation.stage);
  if (animation.sndRef) animation.sndRef.paused = false;
  animation.addPlayPauseListener();
}

/** After a panel: the course goes on, unless the learner had paused it. */
function checkPlaypause(): void {
  if (playtState) pauseAllAnim();
  else playAllAnim();
}

function enablePlayPause(): void {
  setUsable('#play_pause', true);
  showPlayPause('Pause');
  relisten('#play_pause', 'click', () => {
    playtState = all('#play_pause.playing').length > 0;
    all('#play_pause').forEach(({ classList }) => classList.toggle('playing', !playtState));
    playpauseHandler();
    checkPlaypause();
  });
}

function disablePlayPause(): void {
  setUsable('#play_pause', false);
  unlisten('#play_pause', 'click mouseenter mouseleave');
  setBackground('#play_pause', 'play.svg');
}

function playpauseHandler(): void {
  showPlayPause(playtState ? 'Play' : 'Pause');
}

/** What a click on the control will do. */
function showPlayPause(action: 'Play' | 'Pause'): void {
  const image = action.toLowerCase();
  setHoverBackground('#play_pause', '#play_pause', `${image}.svg`, `${image}_hover.svg`);
  all('#play_pause').forEach((control) => Object.assign(control, { ariaLabel: action, title: action }));
}
