/* A screen that is one video. Its end is the end of the screen. */

function makeVideoTemplate(
  template: string,
  topicData: PageRecord | undefined,
  position: Position,
  xmlName: string,
): void {
  show('.coursevideoes, .course-title');
  setMarkup('.template-container .content', template);
  show('.main-header-inverse, .footer-wrap, .contentShadow');
  const { backgroundimage } = pageXmls[0].page[xmlName] ?? {};
  if (backgroundimage) setStyle('.video-wrapper', { backgroundImage: backgroundimage });

  const video = screenVideo();
  if (!video || !topicData) return;
  const { video_horizontal = '', video_vertical = '' } = topicData;
  video_template(position);
  // A course may carry the landscape files only.
  listen(video, 'error', () => {
    if (!video.isConnected) return;
    if (video.getAttribute('src') === video_horizontal) offerTap(video);
    else video.src = video_horizontal;
  });
  video.src = innerWidth >= innerHeight ? video_horizontal : video_vertical;
  video.muted = all('#audio.audiooff').length > 0;
}

function screenVideo(): HTMLVideoElement | null {
  return document.querySelector('video');
}

/** Ties the video to the footer: the time bar follows it, and a click there moves it. */
function video_template(_position: Position): void {
  relisten('#sliderBar', 'click', ({ clientX }) => {
    if (!Number.isFinite(screenVideo()?.duration)) return;
    updatebar(clientX);
    enablePlayPause();
  });
  relisten('#vidSlider', 'change', linkVideoToSlider);
  const video = screenVideo();
  if (!video) return;
  show('.loaderAssets, .LoaderAnimation');
  if (is_touch_device()) offerTap(video);
  // The browser may still report on a video whose screen has been left.
  const follow = (event: string, run: () => void): void =>
    listen(video, event, () => video.isConnected && run());
  follow('timeupdate', () => {
    if (getCurrentScreen().sliderEnabled !== 'true') return;
    if (video.currentTime > 0) hideLoader();
    if (!fileTemplateType) setStyle('.timeBar', { width: `${(100 * video.currentTime) / video.duration}%` });
  });
  follow('ended', () => {
    videoEnded = true;
    blinkEnableMyNextButton();
    removeClass('#play_pause', 'playing');
    disablePlayPause();
  });
  follow('canplaythrough', () => {
    if (currVideoLoaded) return;
    currVideoLoaded = true;
    hide('.playAssets, .loaderAssets');
    if (standsStill()) return;
    video.play().catch(({ name }: Error) => name === 'AbortError' || offerTap(video));
  });
}

/** A tap starts the video where the browser wants one, and fetches it again when it did not arrive. */
function offerTap(video: HTMLVideoElement): void {
  hide('.loaderAssets');
  show('.playAssets, .playAnimation');
  relisten('.playAssets, .playAnimation', 'click', () => {
    hideLoader();
    if (video.error) video.load();
    playMedia(video);
  });
}

/** Moves the video to a place on the seek bar. */
function updatebar(x: number): void {
  const { left, width } = all('#sliderBar')[0].getBoundingClientRect();
  seekVideo((x - left) / width);
}

/** The debug panel's slider has moved. */
function linkVideoToSlider({ currentTarget }: Event): void {
  const { value, max } = currentTarget as HTMLInputElement;
  seekVideo(Number(value) / Number(max));
}

function seekVideo(share: number): void {
  const video = screenVideo();
  if (!video || !Number.isFinite(video.duration)) return;
  const place = Math.min(Math.max(share, 0), 1);
  videoEnded = place === 1;
  video.currentTime = video.duration * place;
}
