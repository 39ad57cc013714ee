/* The frame around every screen: breadcrumb, page counter, icon bar, menu, exit panel and the sound switch. */

const PANELS = '.new_menu_div, #glossary-panel, #exit-panel, #resources-panel, #help-panel';

function renderUI(): void {
  setMarkup('.breadcrumbs', getTemplateData('shellBreadcrum.html'));
  setMarkup('.footer', getTemplateData('shellFooter.html'));
  document
    .querySelector('.template-container')
    ?.setAttribute('style', courseStructure.course.container.style);
  initView();
}

function initView(): void {
  updatePagination();
  updateBreadCrum();
  generateMenu(courseStructure.course.module);
  updatePrevNavgation();
  registerEvents();
  generateHelp();
  generateGlossary();
  generateResource();
  generateExit();
}

function updateBreadCrum(): void {
  const [{ title: moduleTitle }] = getCurrentModule().moduleBreadCrum;
  const [{ title: topicTitle }] = getCurrentTopic().topicBreadCrum;
  writeCrumb('.module-name', moduleTitle);
  writeCrumb('.module-topic', topicTitle && ` | ${topicTitle}`);
  writeCrumb('.module-screen', '');
  ({ xmlName, templateID, audioName = '' } = getCurrentScreen());
}

function writeCrumb(selector: string, title: string): void {
  for (const crumb of all(selector)) {
    crumb.innerHTML = title;
    crumb.parentElement?.classList.toggle('removeGreaterThanSymbol', !title);
  }
}

/** Writes the page counter: the screen within its module, or the question within the attempt. */
function updatePagination(): void {
  const { topic: topics } = getCurrentModule();
  const screens = topics.map(({ screen }) => screen.length);
  const before = screens.slice(0, USERSTATE.topic).reduce((sum, count) => sum + count, 0);
  let current = before + USERSTATE.screen + 1;
  let total: number | undefined = screens.reduce((sum, count) => sum + count, 0);
  if (Rules.isAssessment(getCurrentTopic())) {
    current = assessmentScreenCount + 1;
    if (assessmentType === 'random') total = numberofQuesToPull;
  }
  setText('.curr-page', current);
  if (total !== undefined) setText('.total-page', total);
}

// Menu

function generateMenu(modules: CourseModule[]): void {
  const rows = modules.map((module, m) => {
    module.id = m;
    module.topic.forEach((topic, t) => (topic.id = `${m}-${t}`));
    return `
      <dd id="Module_${m}" class="menu-container panel" href="#panel${m}">
        <button type="button" class="bgMenuImage">
          <span class="${m} moduleMenu">
            <span class="moduleNumber">${Rules.twoDigits(m + 1)}</span>
            <span class="moduleName">${module.moduleBreadCrum[0].title}</span>
          </span>
          <span class="completed"><img alt="" src="${FRAME_IMAGES}not_attempted.svg"></span>
        </button>
      </dd>`;
  });
  setMarkup('.contentList', `<dt>Chapters</dt>${rows.join('')}`);
}

/** Marks each module of the menu and lets the learner jump to those already started. */
function menuHandler(): void {
  const last = arrayScorm.length - 1;
  arrayScorm.forEach((topics, module) => {
    const status = Rules.moduleStatus(topics);
    markModule(module, status, status !== 'not attempted');
  });
  if (wasPassed()) markModule(last, 'completed', true);
  else if (completeStatus.toLowerCase() === 'failed') markModule(last, 'in progress', true);
  else if (percentage >= 0)
    markModule(last, 'in progress', Rules.moduleStatus(arrayScorm[last]) !== 'not attempted');
}

/** On an earlier visit. Hosts may call a passed course completed. */
function wasPassed(): boolean {
  return ['passed', 'completed'].includes(completeStatus.toLowerCase());
}

const MARKS = {
  completed: 'checkmark.svg',
  'in progress': 'incompleted_sign.svg',
  'not attempted': 'not_attempted.svg',
} as const;

function markModule(module: number, status: keyof typeof MARKS, open: boolean): void {
  const row = `#Module_${module}`;
  for (const mark of all(`${row} .completed img`)) {
    mark.setAttribute('src', FRAME_IMAGES + MARKS[status]);
    mark.setAttribute('alt', status);
  }
  setStyle(row, { cursor: open ? 'pointer' : 'default' });
  all(`${row} button`).forEach((button) => button.toggleAttribute('disabled', !open));
  unlisten(row, 'click');
  if (open) listen(row, 'click', () => jumpToModule(module));
}

function jumpToModule(module: number): void {
  closeHome();
  jumpToPage(module, 0, 0);
}

// Help and resources, written where a page has room for them

function generateHelp(): void {
  const items = getTopicData('help.xml')?.items ?? [];
  const rows = items.map(
    ({ image, description }) => `
      <div class="clearfix">
        <div class="help-image"><img alt="" src="${image}"></div>
        <div class="saperator col-md-1"><img alt="" src="Media/eng/images/newTemplates/icon.png"></div>
        <div class="help-description">${description}</div>
      </div>
      <div class="clearfix"></div>`,
  );
  setMarkup('.help-container', rows.join(''));
}

function generateResource(): void {
  const entry = `
    <div class="resourceContent">
      <div class="resources_name">Careful with data, on one page</div>
      <div class="resources_download">
        <a href="Resource/careful-with-data.pdf" target="_blank" rel="noopener">
          <img class="icon_img" alt="" src="${FRAME_IMAGES}pdf_icon.svg">
          <img class="w_img" alt="Download" src="${FRAME_IMAGES}download_icon.svg">
        </a>
      </div>
    </div>`;
  const items = getTopicData('resource.xml')?.items ?? [];
  setMarkup('.resourceContainer', items.map(() => entry + entry).join(''));
}

function resourcesHandler(): void {
  openPanel('#resources-panel');
}

function helpHandler(): void {
  openPanel('#help-panel');
  help_removeani();
}

/** Puts the help back to the first of its screens. */
function help_removeani(): void {
  all('#help-panel .help-screen').forEach((screen, n) => {
    screen.hidden = n > 0;
    removeClass(screen, 'slide_in', 'slide_out');
  });
  all('#help-panel .help-dot').forEach(({ classList }, n) => classList.toggle('active', n === 0));
}

// Exit panel

function generateExit(): void {
  const hasPassed = percentage < 0 ? wasPassed() : percentage === 100;
  setMarkup(
    '.exit-container',
    `
      <div class="to_exit exitPopupAnim">
        <p class="line1_exit">${Rules.exitLine(coursestate, hasPassed)}</p>
        <p class="line2_exit">
          Are you sure you want to leave the course?<br>Don&#39;t worry your progress will be saved.
        </p>
      </div>
      <button type="button" id="noBtn" class="ExitBtns2 certificat_exit_btn exitBtnsAnim_1"><span>NO</span></button>
      <button type="button" id="yesBtn" class="ExitBtns1 exitBtnsAnim"><span>YES</span></button>`,
  );
}

function exitHandler(): void {
  help_removeani();
  generateExit();
  listen('#yesBtn', 'click', leaveCourse);
  listen('#noBtn', 'click', closePanels);
  openPanel('#exit-panel');
}

/** Ends the session. A host or a window of its own then takes the course away; a browser's tab stays. */
function leaveCourse(): void {
  exitLMS();
  hide('.closeExitBtn');
  setUsable('#more_btn', false);
  setMarkup(
    '.exit-container',
    `
      <div class="to_exit">
        <p class="line1_exit">You have left the course</p>
        <p class="line2_exit">You can close this window now.</p>
      </div>`,
  );
}

// Panels

/** Pauses the course and shows one panel over it. */
function openPanel(panel: string): void {
  hide(PANELS);
  showWithContent(panel);
  show('.closeExitBtn, .guiPopups');
  hide('.homeIcon, .session_time');
  addClass('.footer-wrap', 'footerOut');
  setInert('.template-container', true);
  setIconBar(false);
  pauseAllAnim();
  document.querySelector<HTMLElement>(`${panel} button:enabled`)?.focus();
}

function closePanels(): void {
  restoreHeader();
  hide(`${PANELS}, .footer-ovarlay`);
  checkPlaypause();
  document.getElementById('more_btn')?.focus();
}

/** The header and footer as they are while no panel is open. */
function restoreHeader(): void {
  hide('.closeExitBtn');
  show('.homeIcon');
  removeClass('.footer-wrap', 'footerOut');
  setInert('.template-container', false);
}

/** Back to the screen from the menu. */
function closeHome(): void {
  help_removeani();
  updateBreadCrum();
  hide(`.footer-ovarlay, .glossery_itext, ${PANELS}`);
  removeClass('.activeMode', 'activeMode');
  setIconBar(false);
  checkPlaypause();
}

function setIconBar(open: boolean): void {
  all('.nav1').forEach(({ classList }) => classList.toggle('cbp-spmenu-open', open));
  for (const button of all('#more_btn')) {
    button.classList.toggle('menu-active', open);
    button.setAttribute('aria-expanded', String(open));
  }
}

/** While a panel is open, the toggle shows a cross. */
function isPanelOpen(): boolean {
  return document.querySelector('.closeExitBtn:not([hidden])') !== null;
}

function isIconBarOpen(): boolean {
  return document.querySelector('.nav1.cbp-spmenu-open') !== null;
}

// Controls

/** Binds every control of the frame. Running it again replaces the bindings. */
function registerEvents(): void {
  relisten('#more_btn', 'click', (event) => {
    event.stopPropagation();
    if (isPanelOpen()) closePanels();
    setIconBar(!isIconBarOpen());
    if (isIconBarOpen()) return;
    hide('.footer-ovarlay');
    checkPlaypause();
  });
  relisten(document.body, 'click', () => setIconBar(false));
  relisten('#menu', 'click', () => {
    openPanel('.new_menu_div');
    menuHandler();
  });
  relisten('#glossary', 'click', () => {
    openPanel('#glossary-panel');
    addClass('#glossary', 'activeMode');
    glossaryHandler();
  });
  relisten('#exit', 'click', exitHandler);
  relisten(document.body, 'keydown', ({ key }) => {
    if (key === 'Escape' && isPanelOpen()) closePanels();
  });
  setHoverImage('.homeIcon', 'home.svg', 'home_white.svg');
  registerSoundSwitch();

  relisten(window, 'beforeunload', exitLMS);
  relisten(window, 'pagehide', () => {
    exitLMS();
    closeLMS();
  });
  // A page that the browser kept while the learner was elsewhere has no session any more.
  relisten(window, 'pageshow', (event) => {
    if ((event as PageTransitionEvent).persisted) location.reload();
  });
}

function registerSoundSwitch(): void {
  if (is_IOS()) {
    // The host's own Done control ends the course there, and the device's keys set the volume.
    setStyle('#exit', { visibility: 'hidden' });
    setStyle('#audio', { opacity: '0.5' });
    return;
  }
  const showState = (): void =>
    setHoverImage('#audio', `audio_${audioState}.svg`, `audio_${audioState}_hover.svg`);
  showState();
  relisten('#audio', 'click', () => {
    audioState = audioState === 'On' ? 'Off' : 'On';
    const silent = audioState === 'Off';
    // Not every tablet lets a page set the volume.
    all('.audioPlayer, video').forEach((media) => ((media as HTMLMediaElement).muted = silent));
    for (const control of all('#audio')) {
      control.classList.toggle('audiooff', silent);
      control.classList.toggle('audioon', !silent);
      control.setAttribute('aria-label', silent ? 'Sound is off' : 'Sound is on');
    }
    showState();
  });
}

function setHoverImage(control: string, resting: string, pointed: string): void {
  const picture = `${control} img`;
  setImage(picture, FRAME_IMAGES + resting);
  if (is_touch_device()) return;
  relisten(control, 'mouseenter', () => setImage(picture, FRAME_IMAGES + pointed));
  relisten(control, 'mouseleave', () => setImage(picture, FRAME_IMAGES + resting));
}

/** Points the subtitle track at the file of a sound; a name without a fifth part has none. */
function loadSubTitle(sound: string): void {
  const name = sound.split('/')[4];
  const track = document.querySelector('#audioTrack track');
  if (name) track?.setAttribute('src', `Media/${crrSubTitleLang}/subtitles/${name}.vtt`);
  else track?.removeAttribute('src');
}
