/* For the screens of other courses: they call these by name. */

// The controls and the content of a screen

/** Locks Next in the first module, and takes the content out of sight; with `gone` false it keeps its place. */
function hideUI(gone: boolean): void {
  const locks = USERSTATE.module === 0 && getCurrentScreen()._lockNext !== 'false';
  all(NEXT).forEach((next) => next.setAttribute('data-disable', locks ? 'diabledXml' : 'false'));
  if (locks) {
    addClass(NEXT, 'disableNavigation');
    removeClass(NEXT, 'enableNavigation');
  }
  const content = contentSet().filter(
    (element) => element.tagName !== 'P' || element.getClientRects().length,
  );
  if (gone) hide([...content, ...optionRows()]);
  else setStyle(content, { opacity: '0' });
}

/** Brings the content back, or only its element number `key`. */
function showUI(wasGone: boolean, key?: number): void {
  const content = contentSet();
  const elements = key === undefined ? content : content.slice(key, key + 1);
  if (wasGone) show(elements);
  else setStyle(optionRows(), { opacity: '1' });
  for (const element of elements) {
    const from = wasGone ? '0' : getComputedStyle(element).opacity;
    setStyle(element, { opacity: '1' });
    element.animate({ opacity: [from, '1'] }, 600);
  }
}

function contentSet(): HTMLElement[] {
  return all('.content, .content .iconlist, .content p:not(.image-border)');
}

function optionRows(): HTMLElement[] {
  return all('.content .option').flatMap(({ parentElement }) => parentElement ?? []);
}

// The menu

function menuModuleHandler(module: number): void {
  if (courseStructure.course.menuType === 'module') jumpToModule(module);
}

/** A course that is taken in order opens only topics that the learner has seen. */
function menuTopicHandler(module: number, topic: number): void {
  const { _navigationMode, module: modules } = courseStructure.course;
  if (_navigationMode === 'liner' && !modules[module].topic[topic].visited) return;
  closeHome();
  jumpToPage(module, topic, 0);
}

/** Right answers among the screens of the topic. */
function getAssesmentScore(): number {
  return getCurrentTopic().screen.filter(({ isCorrect }) => isCorrect).length;
}

// Pictures that change while a mouse points at them: "menu.png" and "menu_over.png"

function rollOverHandler({ currentTarget }: Event): void {
  swapPicture(currentTarget as HTMLImageElement, (name) => `${name}_over`);
}

function rolloutHandler({ currentTarget }: Event): void {
  swapPicture(currentTarget as HTMLImageElement, (name) => name.split('_')[0]);
}

function swapPicture(picture: HTMLImageElement, rename: (name: string) => string): void {
  const name = picture.getAttribute('src')?.split('.')[0].split('/')[3] ?? '';
  setImage(picture, `${Controller.paths.EngineImage}${rename(name)}.png`);
}

// The session

/** What the host knows of the course, for a page that starts the session itself. */
var launchData = '';
var lessonLocation = '';

/** Starts the session for a page that does so itself; true when the host agreed. */
function initAPI(): boolean {
  const agreed = ['true', '1'].includes(doLMSInitialize());
  if (agreed) initLMSvars();
  return agreed;
}

function initLMSvars(): void {
  beginLesson();
  launchData = getLMSData('launchdata') ?? '';
  lessonLocation = getLMSData('lesson_location') ?? '';
  bookmarkIndexData = getLMSData('bookmarkdata') ?? '';
}

/** The engine itself sees whether stored progress fits the course, and commits on its own. */
function isValidSuspendData(): void {}
function forsecommit(): void {}

/** Leaves through the page above, where that offers a way; else the learner closes the window. */
function goBackHome(): void {
  const host = parent as Window & { goBackToMainPage?: () => void };
  if (host.goBackToMainPage) return host.goBackToMainPage();
  setTimeout(() => {
    document.body.innerHTML = '<h1 class="close_window">Close this window by pressing Back button.</h1>';
  }, 100);
}

// Odds and ends

var setBand = 'high';

function setValBand(band: string): void {
  setBand = band;
}

/** A flag that may be missing, as text. */
function definedOrNot<T>(flag: T | null | undefined): T | '' {
  return flag ?? '';
}

/** These have nothing to show here. */
function tracer(..._texts: unknown[]): void {}
function showNote(): void {}

/** The frame follows the position and the window by itself. */
function updateNextNavigation(): void {}
function checkOrientation(): void {}

/** Today as "dd/mm/yyyy". */
function getCurrentDate(): string {
  return new Date().toLocaleDateString('en-GB');
}
