/* From the loaded page to the course frame: system check, launch button, intro. */

/** The intro's clock; the first screen stops it. */
var timer: number | undefined;

function startPage(): void {
  checkValuesOnLoad();
  setMarkup(
    '#circles-container',
    `<div class="circlebar" data-circle-startTime="0" data-circle-dialWidth="20" data-circle-size="61px"></div>`,
  );
  preloadingHomeItems();
  if (is_IOS() && launchedByApp() && iosVersion() >= 9) addClass('.scalingMyWrapper', 'iOS9_Wrapper');
  if (checkMobile()) hide('#circles-container');
  initialize();
  setTimeout(() => show('.scbg_maindiv'), 500);
  for (const event of ['load', 'orientationchange', 'resize']) listen(window, event, initialize);
  const { userAgent } = navigator;
  if (userAgent.includes('Safari') && !userAgent.includes('Chrome')) addClass('body', 'safari');
  setText('.legal-year', new Date().getFullYear());
  relisten('#launchBtn', 'click', launch);
  relisten('.click_text1, .click_explore', 'click', leaveIntro);
  relisten('.playAnimation', 'click', () => {
    playMedia('video, .audioPlayer');
    hideLoader();
  });
  doStart();
}

/** Whether the phone app opened the launch page above. Where another origin lies above, nobody can tell. */
function launchedByApp(): boolean {
  try {
    return (window.top?.mobileApp ?? 'web') !== 'web';
  } catch {
    return false;
  }
}

function iosVersion(): number {
  return Number(/OS (\d+)_/.exec(navigator.userAgent)?.[1] ?? 0);
}

/** Takes the settings into use and starts the session with the host. */
function doStart(): void {
  const [{ Controller: controller, Engine: engine }] = config;
  const { defaultLanguage, lms, webservice, ScoreType, failedStatus } = controller.settings;
  Controller = {
    paths: {
      Data: 'Data',
      Templates: 'Templates',
      EngineTemplate: 'Scripts/engine/html/',
      EngineImage: 'Media/eng/images/',
    },
    lang: defaultLanguage,
    scorm: lms,
    service: webservice,
    ScoreType,
    failedStatus,
  };
  if (lms === '1.2') doLMSInitialize();
  setText('#eVer', engine.Version);
  setText('#eVerDate', engine.Date);
  bookmarkIndexData = getLMSData('bookmarkdata') ?? '';
}

function launch(): void {
  hide('.scbg_maindiv');
  if (JSONStructure[0].structure.indexPage.type === 'on' && !bookmarkIndexData.trim()) {
    hideLoader();
    playIntroduction();
  } else {
    oriStart();
  }
}

/** Title screens, then the reminder to switch sound on, then the notice with the arrow into the course. */
function playIntroduction(): void {
  const steps: [delay: number, step: () => void][] = [
    [
      3000,
      () => {
        hide('.title_screen_bg');
        showWithContent('.title_screenMain2');
        addClass('.title_screen_heading_text2', 'meridmain-logo-ani');
        addClass('.title_screen_heading_text3', 'meridmain-txt-ani');
      },
    ],
    [
      3000,
      () => {
        hide('.title_screenMain2');
        showWithContent('.title_screenMain3');
        addClass('.title2_screen_heading_text2', 'meridmain-logo-ani');
        addClass('.title2_screen_heading_text3', 'meridmain-txt-ani');
      },
    ],
    [
      3000,
      () => {
        loadClickAudio('Media/eng/audio/Disclaimer');
        hideLoader();
        hide('.title_screenMain3');
        show('.intro_bg');
        addClass('.intro_bg', 'fadeInIntro');
        addClass('.span_text', 'txt-hedset1-ani');
        addClass('.headset-img1', 'new-hedset1-ani');
        addClass('.headset-img2', 'new-hedset2-ani');
        addClass('.headset-img2_0', 'new-hedset3-ani');
      },
    ],
    [
      5000,
      () => {
        addClass('.headset_main', 'fadeOutIntro');
        show('.disclaimer_inner_bg1, .click_text1');
        addClass('.disclaimer_inner_bg1', 'fadeInIntro');
        addClass('.disclaimer_heading_text1', 'discTextAnim');
        addClass('.disclaimer_middle_text1', 'headsetTextAnim');
        addClass('.click_text1', 'discBtntAnim');
        addClass('.click_text1 img', 'arrow_dis_ani');
        document.querySelector<HTMLElement>('.click_text1')?.focus();
      },
    ],
  ];
  const next = (): void => {
    const [delay, step] = steps.shift() ?? [];
    if (!step) return;
    setTimeout(() => {
      step();
      next();
    }, delay);
  };
  show('.mainDiv');
  addClass('.title_screen_heading_text1', 'title_screen_logo_ani', 'animated');
  next();
}

function leaveIntro(): void {
  hide('.intro_bg');
  clearAudio();
  hideLoader();
  oriStart();
}

/** Goes from the intro into the course. */
function oriStart(): void {
  startCount();
  displayAll();
}

let isIntroPlayed = false;

/** Another intro, for courses that open with a narration of their own: the reminder comes with its third second. */
function playIntro(): void {
  if (isIntroPlayed) return;
  isIntroPlayed = true;
  show('.mainDiv');
  showWithContent('.title_screenMain2');
  listen('.audioPlayer', 'timeupdate', () => {
    if (Math.floor(narrationElement().currentTime) !== 3) return;
    hide('.title_screenMain2');
    show('.intro_bg, .bottomlogo');
    addClass('.bottomlogo', 'bottomlogo_ani');
  });
  const { audioName } = JSONStructure[0].structure;
  if (audioName) loadAudio(audioName);
}

function startCount(): void {
  timer = setInterval(countNew, 1000);
}

function countNew(): void {
  const clock = document.querySelector('#realtime');
  setText(clock, Rules.nextClockText(clock?.textContent ?? '00:00:00'));
}

function plz(number: number): string {
  return Rules.twoDigits(number);
}

/** Opens the course frame. */
function displayAll(): void {
  hide('.mainDiv');
  show('.bodyContainer, .main-container, .MainHeaderRes, .legal-line');
  mySessionTime = '00:00:00';
  idTimerTemp = setInterval(setTime, 1000);
  Engine.initialize();
}

/** A video waits for data: a tap may be what it needs. */
function showBufferingAnimation(video: HTMLVideoElement): void {
  if (!video.isConnected) return; // its screen has been left
  show('.loaderAssets, .playAssets, .playAnimation');
  relisten('.playAssets, .playAnimation', 'click', () => {
    playMedia(video);
    hideLoader();
  });
}

function hideBufferingAnimation(): void {
  hide('.loaderAssets');
}

/** A picture that did not arrive leaves its place empty, until one arrives there. */
function showPictureIfLoaded({ target, type }: Event): void {
  if (target instanceof HTMLImageElement) setStyle(target, { visibility: type === 'load' ? '' : 'hidden' });
}

document.addEventListener('DOMContentLoaded', startPage);
for (const event of ['play', 'pause']) document.addEventListener(event, followDevice, true);
for (const event of ['load', 'error']) document.addEventListener(event, showPictureIfLoaded, true);
