/* Begins a screen: with its narration, or at once when it has none. */

/** Grows with every screen, so that sounds still being measured for an old one are forgotten. */
let narrationRun = 0;

/** Starts the narration. The screen itself is built when the sound plays. */
function withAudioFunctions(): void {
  narrationRun += 1;
  const names = templateAudio.split(',');
  fileTemplateType = names.length > 1;
  if (fileTemplateType) {
    loadMultiAudio(names, 0);
    return;
  }
  loadAudio(narrationAddress(names[0]));
  relisten('.audioPlayer', 'canplaythrough', () => {
    unlisten('.audioPlayer', 'canplaythrough');
    audioLoaded = true;
  });
  followNarration();
  checkAudioPromise();
}

function narrationAddress(name: string): string {
  return `Media/${crrLang}/audio/${name}`;
}

/** Measures the files one after another, then plays the first. A file that cannot be read is left out. */
function loadMultiAudio(names: readonly string[], index: number): void {
  if (index === names.length) {
    loadAudio(narrationAddress(names[0]));
    audioLoaded = true;
    followNarration();
    checkAudioPromise();
    return;
  }
  const run = narrationRun;
  const sound = new Audio(`${narrationAddress(names[index])}.mp3`);
  const next = (): void => {
    if (run === narrationRun) loadMultiAudio(names, index + 1);
  };
  sound.oncanplaythrough = () => {
    sound.oncanplaythrough = null;
    if (run === narrationRun)
      currTotalDurationArr.push([sound.duration, 0, sound.src.split('/').at(-1) ?? '']);
    next();
  };
  sound.onerror = next;
}

/** Offers a tap when the browser does not let the narration start by itself, or when it did not arrive. */
function checkAudioPromise(): void {
  setTimeout(() => {
    relisten('.playAssets, .playAnimation', 'click', retryNarration);
    if (standsStill()) return;
    narrationElement()
      .play()
      .catch(({ name }: Error) => {
        if (name === 'AbortError') return;
        hide('.loaderAssets');
        show('.playAssets, .playAnimation');
      });
  }, 600);
}

function retryNarration(): void {
  unlisten('.playAssets, .playAnimation', 'click');
  hideLoader();
  const element = narrationElement();
  if (element.error) element.load();
  element.play().catch(({ name }: Error) => {
    if (name !== 'AbortError') buildWithoutNarration();
  });
}

/** The narration cannot be had: the screen shows at once what it would have shown by the end of it. */
function buildWithoutNarration(): void {
  loadPages(template, topicData, topicTemplateId, templateAudio, USERSTATE, xmlName);
  narrationElement().dispatchEvent(new Event('error'));
}

function withoutAudioFunctions(): void {
  narrationRun += 1;
  clearAudio();
  hideLoader();
  loadPages(template, topicData, topicTemplateId, templateAudio, USERSTATE, xmlName);
  const [{ type, BeginScreen }] = getCurrentTopic().topicBreadCrum;
  if (type === 'assessment' && BeginScreen === 'On') assessment_BeginScreen(templateBeginScreen);
  checkAssessment();
}

function hideLoader(): void {
  hide('.loaderAssets, .LoaderAnimation, .playAssets, .playAnimation, .overlayBlack');
  setStyle('.breadcrumbs, .template-container', { opacity: '1' });
}

function preloadFileAudio(names: readonly string[]): void {
  names.forEach((name) => new Audio(`${narrationAddress(name)}.mp3`));
}

function preloadFileImages(names: readonly string[]): void {
  void preloadImages(names.map((name) => `Media/${crrLang}/images/${name}`));
}
