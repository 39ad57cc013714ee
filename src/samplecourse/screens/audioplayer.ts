/* The page's one sound: the narration of a screen, or the answer to what the learner did. */

/** The sound that is about to start. */
let soundStart: number | undefined;

function narrationElement(): HTMLAudioElement {
  return document.querySelector('.audioPlayer') as HTMLAudioElement;
}

/** Starts a narration behind the loader, which goes when the sound plays. Names have no ".mp3". */
function loadAudio(audio: string): void {
  showLoader();
  startSound(audio, () => playMedia('.audioPlayer'));
}

/** Starts a sound in place of the one that plays. One that the browser refuses counts as broken. */
function loadClickAudio(audio: string): void {
  showLoader();
  clearAudio();
  startSound(audio, () => {
    const element = narrationElement();
    element.play().catch(({ name }: Error) => {
      if (name === 'NotAllowedError') element.dispatchEvent(new Event('error'));
    });
    hideLoader();
  });
}

function startSound(audio: string, play: () => void): void {
  if (startSubtitle) loadSubTitle(audio);
  clearTimeout(soundStart);
  soundStart = setTimeout(() => {
    const element = narrationElement();
    element.setAttribute('type', 'audio/mpeg');
    element.src = `${audio}.mp3`;
    audioComplete = false;
    // Paused already, or a panel is open: it begins when the screen goes on.
    if (!standsStill()) play();
    if (startSubtitle) setSubTitle();
  }, 500);
}

/** Silences the element and takes its sound away. */
function clearAudio(): void {
  clearTimeout(soundStart);
  const element = narrationElement();
  unlisten(element, 'canplaythrough');
  element.pause();
  element.removeAttribute('src');
  element.load();
}

/** Writes each cue of the sound's subtitles into their panel. */
function setSubTitle(): void {
  const track = narrationElement().textTracks[0];
  if (!track) return;
  track.mode = 'hidden';
  track.oncuechange = () => {
    if (displaySubtitle) show('#subtitle_modal');
    const cue = track.activeCues?.[0] as VTTCue | undefined;
    if (cue) setText('#my-subtitle-display', cue.text);
  };
}

function msieversion(): boolean {
  return navigator.userAgent.indexOf('MSIE') > 0 || /Trident.*rv:11\./.test(navigator.userAgent);
}
