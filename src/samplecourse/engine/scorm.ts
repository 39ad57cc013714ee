/* The page's side of SCORM 1.2: finding the host's run-time object, guarded calls on it, and the session. */

/** The page offers no run-time object itself, so the search goes on to the windows above it. */
var API: RuntimeApi | null = null;
var userName = 'Default Learner';
/** How long the course frame has been open, "hh:mm:ss". It goes on while the course is paused. */
var mySessionTime = '00:00:00';
var processedUnload = false;

var Constants = {
  POPUP: 'popup',
  PAGE: 'page',
  MODULE: 'module',
  COURSE: 'course',
  GLOBAL_DATA: 'global',
  PAGE_NOT_VISITED: 'Not Visited',
  PAGE_VISITED: 'Visited',
  PAGE_COMPLETED: 'Completed',
};

var runtime: RuntimeApi | null = null;
var parentSteps = 0;
var openersTried = 0;
var sessionSeconds = 0;
var sessionStart = 0;

/** The run-time object of a window or of the windows above it. The steps up are counted over the whole page. */
function findAPI(from: Window): RuntimeApi | null {
  let place = from;
  try {
    while (!isRuntime(place.API) && place.parent && place.parent !== place) {
      parentSteps += 1;
      if (parentSteps > 7) return null;
      place = place.parent;
    }
    return isRuntime(place.API) ? place.API : null;
  } catch (error) {
    alert(`APIWrapper_scorm_12 :: findAPI() :: ERROR HANDLED ${(error as Error).message}`);
    return null;
  }
}

function isRuntime(api: unknown): api is RuntimeApi {
  return api !== undefined && api !== null && api !== 'undefined';
}

function getAPI(): RuntimeApi | null {
  let place: Window = window;
  runtime ??= findAPI(place);
  while (!runtime && place.opener && openersTried < 10) {
    openersTried += 1;
    place = place.opener as Window;
    runtime = findAPI(place);
  }
  return runtime;
}

/** One call of the host. One that has gone away meanwhile gives undefined. Some answer null for an empty value. */
function callHost(method: keyof RuntimeApi, ...values: (string | number)[]): string | undefined {
  try {
    const host = getAPI();
    return host ? String((host[method] as (...values: unknown[]) => unknown)(...values) ?? '') : undefined;
  } catch {
    return undefined;
  }
}

/** The host's error code after a call, looked up as SCORM asks; empty when there was none. */
function hostError(): string {
  const code = callHost('LMSGetLastError') ?? '';
  if (Number(code) === 0) return '';
  callHost('LMSGetErrorString', code);
  return code;
}

function getHostValue(element: string): string {
  const value = callHost('LMSGetValue', element) ?? '';
  return hostError() ? '' : value;
}

function setHostValue(element: string, value: string | number): string | undefined {
  const result = callHost('LMSSetValue', element, value);
  return result === undefined || result === 'true' ? result : hostError();
}

function commitHost(): string {
  const result = callHost('LMSCommit', '') ?? 'false';
  if (result !== 'true') hostError();
  return result;
}

function finishHost(): string {
  const result = callHost('LMSFinish', '') ?? 'false';
  if (result !== 'true') hostError();
  return result;
}

function doLMSInitialize(): string {
  sessionStart = Date.now();
  const result = callHost('LMSInitialize', '');
  if (result === undefined) return 'false';
  if (result !== 'true') hostError();
  beginLesson();
  return result;
}

/** Learns who the learner is; a course that was not attempted before is so now. */
function beginLesson(): void {
  userName = getHostValue('cmi.core.student_name');
  if (/^n/i.test(getHostValue('cmi.core.lesson_status')))
    setHostValue('cmi.core.lesson_status', 'incomplete');
}

function getLMSData(type: string): string | undefined {
  switch (type.toLowerCase()) {
    case 'launchdata':
      return getHostValue('cmi.launch_data');
    case 'bookmarkdata':
      return getHostValue('cmi.suspend_data');
    case 'progressmeasure':
      return undefined;
    case 'score':
      return getHostValue('cmi.core.score.raw');
    case 'completion_status':
      return getHostValue('cmi.core.lesson_status');
    case 'lesson_location':
      return getHostValue('cmi.core.lesson_location');
    default:
      return 'Failed to get Value';
  }
}

function setLMSData(type: string, value: string): void {
  switch (type.toLowerCase()) {
    case 'bookmarkdata':
      setHostValue('cmi.suspend_data', value);
      break;
    case 'score':
      setScore(value);
      break;
    case 'completion_status':
      setCompletionStatus(value);
      break;
    case 'lesson_location':
      setHostValue('cmi.core.lesson_location', value);
      break;
    default:
      throw new Error('application_12 :: setLMSData() failed. p_LMSPropertyName data did not match.');
  }
  sendSessionTimeToLMS();
  commitHost();
}

/** Writes the lesson status. Where the best result counts, a course once completed or passed stays so. */
function setCompletionStatus(status: string): string | undefined {
  const stored = getHostValue('cmi.core.lesson_status');
  if (Controller?.ScoreType === 'highest' && (stored === 'completed' || stored === 'passed'))
    return undefined;
  const result = setHostValue('cmi.core.lesson_status', status);
  commitHost();
  getHostValue('cmi.core.lesson_status');
  return result;
}

function setScore(value: string | number): void {
  setHostValue('cmi.core.score.raw', Number(value));
  commitHost();
}

function sendSessionTimeToLMS(): void {
  setHostValue('cmi.core.session_time', mySessionTime);
}

/** One tick of the session clock. */
function setTime(): void {
  sessionSeconds += 1;
  mySessionTime = Rules.sessionTime(sessionSeconds);
  setText('#realtime', mySessionTime);
}

/** Ends the session, once per page. */
function exitLMS(): void {
  if (processedUnload) return;
  setCompletion();
  processedUnload = true;
  setCompletion();
  sendSessionTimeToLMS();
  commitHost();
  finishHost();
  closeCourseWindow();
}

function closeLMS(): void {
  finishHost();
  setTimeout(closeCourseWindow, 1000);
}

/**
 * Closes the window that was opened for the course: the page's own, or a launch page above it, which has `mobileApp`.
 * Any other top window is the app itself; it takes the frame away when the session has finished.
 */
function closeCourseWindow(): void {
  try {
    const top = window.top;
    if (top === window || top?.mobileApp !== undefined) top.close();
  } catch {
    // Another origin is no launch page either.
  }
}

function updateSCORM(): void {
  commitHost();
}

function getSCORMData(): string {
  return getHostValue('cmi.suspend_data');
}

function getTimeSpent(): string {
  return Rules.sessionTime(Math.floor((Date.now() - sessionStart) / 1000));
}

function getSessionVal(): void {
  sessionSeconds = 0;
}

/** Hands a document to the host, which knows how to show it on a phone; else a new window does. */
function openPDF(path: string): void {
  const host = getAPI();
  if (host?.showPDF) host.showPDF(path);
  else window.open(path, '_blank');
}
