/* Shows the screen at the learner's position. */

const QUESTION_TEMPLATE = 'MCQWithSingleScenarioRadio.html';
const VIDEO_TEMPLATE = 'VideoTemplate.html';
/** True until the learner has accepted the offer to see the certificate. */
var scoreFlag = true;

/** Takes the course tree into use and finds its assessment. */
function getCourseStructure(): Course {
  const { structure } = JSONStructure[0];
  Rules.normalizeCourse(structure);
  const modules = structure.course.module;
  modules.forEach(({ topic: topics }, m) =>
    topics.forEach((topic, t) => {
      if (!Rules.isAssessment(topic)) return;
      assessmentModNum = m;
      assessmentTopNum = t;
      totalAssessmentScreens =
        structure.AssessmentType === 'random'
          ? (modules.at(-1)?.topic[0].topicBreadCrum[0].pull ?? 0)
          : topic.screen.length;
    }),
  );
  courseStructure = globalcourseStructure = structure;
  return structure;
}

function getTemplateData(name: string): string {
  return htmlData.JSONData[name] ?? '';
}

function getTopicData(id: string): PageRecord | undefined {
  return pageXmls[0].page[id];
}

/** Shows the screen at `USERSTATE`; in the assessment, the question that is due. */
function showTopic(): void {
  all('#tempcssid').forEach((link) => link.remove());
  restoreHeader();
  setIconBar(false);
  prevAttempt = '0';
  currTotalDurationArr = [];
  fileTemplateType = false;
  takeScreen();
  playAllAnim();
  renderTopic();
}

function jumpToPage(module: number, topic: number, screen: number): void {
  Object.assign(USERSTATE, { module, topic, screen });
  showTopic();
}

/** Shows the screen where the learner left the course. */
function showTopicbookMark(module: number | string, topic: number | string, screen: number | string): void {
  Object.assign(USERSTATE, { module: Number(module), topic: Number(topic), screen: Number(screen) });
  takeScreen();
  setStyle('.timeBar', { transition: 'all 1s linear' });
  renderTopic();
}

function takeScreen(): void {
  if (Rules.isAssessment(getCurrentTopic())) USERSTATE.screen = rand_arr[rand_Pullarr[assessmentScreenCount]];
  const screen = getCurrentScreen();
  screen.visited = getCurrentTopic().visited = getCurrentModule().visited = true;
  if (screen.lockNext === 'true') addClass(NEXT, 'disableNavigation');
  ({ templateID: topicTemplateId, xmlName: templateDataId, audioName: templateAudio = '' } = screen);
  template = getTemplateData(topicTemplateId);
  topicData = getTopicData(templateDataId);
  if (!template || !topicData)
    console.error(`The course has no ${template ? templateDataId : topicTemplateId}.`);
  updateScromString();
  updatePagination();
  updateBreadCrum();
}

/** Has the host keep what it was told, before the next screen. */
function updateScromString(): void {
  updateSCORM();
}

function renderTopic(): void {
  followNarration();
  unlisten('.audioPlayer', 'ended error');
  setText('#my-subtitle-display', '');
  loadSubTitle('0');
  videoEnded = currVideoLoaded = audioComplete = audioLoaded = playtState = false;
  playPauseCounter = audioCounter = 0;
  removeblinkerMyNextButton();
  if (revisitAssess === 0) clearAudio();
  for (const element of all('.circlebar')) {
    prefs.element = element;
    new Circlebar(prefs);
  }
  addClass('#play_pause', 'playing');
  enablePlayPause();
  setStyle('#sliderBar', { opacity: '1' });
  offerCertificate();

  currTopicData = topicData;
  templateBeginScreen = beginScreenMarkup();
  setMarkup('.template-container .content', '');
  showLoader();
  if (topicTemplateId !== VIDEO_TEMPLATE && topicTemplateId !== QUESTION_TEMPLATE) {
    loadCurrentCSS(`Scripts/engine/css/${topicTemplateId.replace('.html', '.css')}`);
  }
  if (templateAudio && template) withAudioFunctions();
  else withoutAudioFunctions();

  recordCompletion();
  gateNext();
  updatePrevNavgation();
  showPositionInDebugger();
  sendSessionTimeToLMS();
  saveProgress();
}

function reloadCurrentScreen(): void {
  renderTopic();
}

/** What the flags say about the screen just shown, its topic and its module. */
function recordCompletion(): void {
  const { module, topic, screen } = USERSTATE;
  if (!Rules.isAssessment(getCurrentTopic())) prevAttempt = arrayScorm[module][topic][screen];
  lastScreen = getCurrentScreen().eos;
  if (lastScreen === 'true') makrPageComplete(USERSTATE);
  if (!arrayScorm[module].join().includes('0')) setModuleCompleted();
  if (!arrayScorm[module][topic].includes('0')) setCompleted();
}

/** Opens or locks Next for the screen just shown. The end of the screen opens it later. */
function gateNext(): void {
  const { interactiveLocknext, forcelockNext } = getCurrentScreen();
  const known = prevAttempt === '1';
  if (Rules.isAssessment(getCurrentTopic()) || getCurrentTopic().type === 'assessment') {
    removeblinkerMyNextButton();
    disableMyPrevButton();
  } else if (!template || !topicData) {
    enableMyNextButton();
  } else if (interactiveLocknext === 'true' && known) {
    blinkEnableMyNextButton();
    enablePlayPause();
  } else if ([interactiveLocknext, forcelockNext, lastScreen].includes('true')) {
    removeblinkerMyNextButton();
  } else {
    enableMyNextButton();
  }
  if (known) {
    blinkNext();
    enableMyNextButton();
  }
}

/** Asks once a learner has the score for it, in a course that marks the topic for this question. */
function offerCertificate(): void {
  const { CertificateOption, assessmentScore } = courseStructure;
  if (!scoreFlag || CertificateOption.status === 'off') return;
  const score = Number(Controller.service === 'no' ? getLMSData('score') : '');
  if (score < Number(assessmentScore.passingScore) || getCurrentModule().topic[0].type !== 'assessment')
    return;
  if (!confirm('Do you want to  see the Certificate?')) return;
  showCertificate(score);
  scoreFlag = false;
}

function showLoader(): void {
  show('.loaderAssets, .LoaderAnimation');
  setStyle('.breadcrumbs, .template-container', { opacity: '0' });
}

function is_touch_device(): boolean {
  return matchMedia('(pointer: coarse)').matches;
}

/** Whether the learner has a phone or a tablet. */
function checkMobile(): boolean {
  return is_touch_device() || is_IOS();
}

function is_IOS(): boolean {
  return /iPad|iPhone|iPod/.test(`${navigator.userAgent} ${navigator.platform}`);
}
