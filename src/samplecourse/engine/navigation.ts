/* Steps through the course, and the Next and Previous controls. Each stands in the footer twice, for wide and phone. */

const NEXT = '#next, #next2';
const NEXT_ARROWS = '#next span, #next2';
const PREVIOUS = '#prev, #prev2';
const PREVIOUS_ARROWS = '#prev span, #prev2';
const FRAME_IMAGES = 'Media/eng/images/gui_svg/';

function getCurrentModule(): CourseModule {
  return courseStructure.course.module[USERSTATE.module];
}

function getCurrentTopic(): CourseTopic {
  return getCurrentModule().topic[USERSTATE.topic];
}

function getAssessmentTopic(): CourseTopic | undefined {
  return courseStructure.course.module[assessmentModNum ?? -1]?.topic[assessmentTopNum ?? -1];
}

function getCurrentScreen(): CourseScreen {
  return getCurrentTopic().screen[USERSTATE.screen];
}

function showNextPage(): void {
  cssNum += 1;
  _pageNum += 1;
  cachePages();
  if (isScreenEmpty()) return;
  const modules = courseStructure.course.module;
  const { topic: topics } = getCurrentModule();
  if (USERSTATE.screen < getCurrentTopic().screen.length - 1) {
    USERSTATE.screen += 1;
  } else {
    setCompleted();
    getCurrentTopic().completed = true;
    if (topics.every(({ completed }) => completed)) setModuleCompleted();
    if (USERSTATE.topic < topics.length - 1) {
      USERSTATE.topic += 1;
    } else if (USERSTATE.module < modules.length - 1) {
      USERSTATE.module += 1;
      USERSTATE.topic = 0;
    } else {
      return;
    }
    USERSTATE.screen = 0;
  }
  USERSTATE.assessment = getCurrentTopic().type === 'assessment';
  showTopic();
}

function showPrevPage(): void {
  if (_pageNum > 0) {
    cssNum -= 1;
    _pageNum -= 1;
  }
  cachePages();
  if (isScreenEmpty()) return;
  if (USERSTATE.screen > 0) {
    USERSTATE.screen -= 1;
  } else {
    if (USERSTATE.topic > 0) {
      USERSTATE.topic -= 1;
    } else if (USERSTATE.module > 0) {
      USERSTATE.module -= 1;
      USERSTATE.topic = getCurrentModule().topic.length - 1;
    } else {
      return;
    }
    USERSTATE.screen = getCurrentTopic().screen.length - 1;
  }
  showTopic();
}

/** True while a screen that the learner does not know waits for its narration; a step then would skip it. */
function isScreenEmpty(): boolean {
  return prevAttempt !== '1' && !document.querySelector('.template-container .content')?.hasChildNodes();
}

/** A double click is one step. Whoever clicks on goes on; keys count no clicks. */
function listenForSteps(control: string, step: () => void): void {
  relisten(control, 'click', ({ detail }) => {
    if (detail && detail % 2 === 0) return;
    hide('.footer_menu_overlay');
    step();
  });
}

function nextHandler(): void {
  setStyle('.timeBar', { transition: 'none' });
  showNextPage();
  hide('.session_time');
  playMedia('.videoPlayer');
}

function prevHandler(): void {
  setStyle('.timeBar', { transition: 'none' });
  hide('.session_time');
  showPrevPage();
  playMedia('.videoPlayer');
}

/** The end of a screen: marks it completed and lets Next blink. May come more than once. */
function blinkEnableMyNextButton(): void {
  if (!Rules.isAssessment(getCurrentTopic())) makrPageComplete(USERSTATE);
  if (lastScreen === 'true') {
    disableMyNextButton();
    setCompleted();
    setModuleCompleted();
    setCompletion();
    return;
  }
  if (prevAttempt !== '1') disablePlayPause();
  blinkNext();
  enableMyNextButton();
  takeLostFocus(NEXT);
}

function blinkNext(): void {
  addClass(NEXT_ARROWS, 'Next_Blink_ani');
  setBackground(NEXT_ARROWS, 'next_hover.svg');
}

function enableMyNextButton(): void {
  setUsable(NEXT, true);
  addClass(NEXT, 'enableNavigation');
  removeClass(NEXT, 'disableNavigation');
  listenForSteps(NEXT, () => {
    setBackground(NEXT_ARROWS, 'next.svg');
    nextHandler();
  });
}

function disableMyNextButton(): void {
  setUsable(NEXT, false);
  unlisten(NEXT, 'click');
  removeClass(NEXT_ARROWS, 'Next_Blink_ani');
  setBackground(NEXT_ARROWS, 'next.svg');
}

function removeblinkerMyNextButton(): void {
  disableMyNextButton();
}

function enableMyPrevButton(): void {
  setUsable(PREVIOUS, true);
  setHoverBackground(PREVIOUS, PREVIOUS_ARROWS, 'back.svg', 'back_hover.svg');
  listenForSteps(PREVIOUS, prevHandler);
}

function disableMyPrevButton(): void {
  setUsable(PREVIOUS, false);
  unlisten(PREVIOUS, 'click mouseenter mouseleave');
  setBackground(PREVIOUS_ARROWS, 'back.svg');
}

/** Previous is open everywhere but on the first screen and in the assessment. */
function updatePrevNavgation(): void {
  const { module, topic, screen } = USERSTATE;
  if (module + topic + screen === 0) disableMyPrevButton();
  else if (!Rules.isAssessment(getCurrentTopic())) enableMyPrevButton();
}

function setBackground(target: Target, image: string): void {
  setStyle(target, { backgroundImage: `url("${FRAME_IMAGES}${image}")` });
}

/** Shows one picture, and another while a mouse points at the control. */
function setHoverBackground(control: Target, picture: Target, resting: string, pointed: string): void {
  setBackground(picture, resting);
  if (is_touch_device()) return;
  relisten(control, 'mouseenter', () => setBackground(picture, pointed));
  relisten(control, 'mouseleave', () => setBackground(picture, resting));
}
