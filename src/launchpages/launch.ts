import { ScormAttempt, type ScormInitializeReply } from '../scorm/attempt.ts';
import { decryptToken } from '../wire/ciphers.ts';
import { readLaunchQuery, type CourseLaunchData } from '../wire/launchdata.ts';
import { clAPIAdapter } from './adapter.ts';
import { Game } from './game.ts';
import {
  chkLogoutScenario,
  contentAddress,
  element,
  isLeftOver,
  isMissing,
  read,
  showNotice,
  storePassPhrase,
  write,
} from './page.ts';
import { Reports } from './reports.ts';
import { LaunchServer } from './server.ts';
import { Uploads } from './uploads.ts';

/** What the course in the frame finds in the page around it. */
interface CourseWindow {
  API?: clAPIAdapter;
  getLogoURL?: () => string;
  /** The folder of a microlearning course, ending in "/". */
  resolvePath?: string;
  /** Says that a phone's app has opened the page. In a browser, courses that find it close the window, whatever it still shows. */
  mobileApp?: string;
}
const page = window as Window & CourseWindow;

write('APIError', '');
write('shouldClose', 'no');
write('courseLaunchEnvironment', navigator.userAgent);

const launch = readLaunchQuery(location.search, storePassPhrase, read('learningPathId'));
if (!launch) showNotice('nothingToPlay');
else if (isLeftOver(launch)) showNotice('errorMsg');
else void initLMS(launch);

async function initLMS(launch: CourseLaunchData): Promise<void> {
  const courseName = decryptToken(read('courseName') ?? '', storePassPhrase) ?? '';
  const course = courseAddress(launch);
  const server = new LaunchServer(launch);
  const attempt = new ScormAttempt();
  const reports = new Reports(launch, attempt, server, courseName);
  const uploads = new Uploads(launch, attempt, server, reports);
  const game = new Game(launch, server);
  let logo = '';
  const frame = Object.assign(document.createElement('iframe'), {
    id: 'courseHolder',
    title: courseName || 'Course',
    allowFullscreen: true,
  });
  const isOnPhone = launch.mobileApp === 'mobileapp';
  if (isOnPhone) page.mobileApp = launch.mobileApp;
  page.API = new clAPIAdapter(attempt, uploads, reports, game, {
    showPDF: (address) => {
      if (isOnPhone) write('pdfurl', address);
      else window.open(new URL(address, course || location.href));
    },
    // A phone's app closes its window itself. On the web only this page knows which window is its own.
    close: () => {
      if (isOnPhone) return;
      // A notice in the course's place has to be read.
      setTimeout(() => frame.isConnected && leave(), 1000);
    },
  });
  page.getLogoURL = () => logo;

  const showErrorMsg = () => {
    showNotice('errorMsg');
    uploads.sendUserKeyValues();
  };
  // Whoever turns to something else may go on with the course on a phone.
  document.addEventListener('visibilitychange', () => {
    if (document.hidden && frame.isConnected) uploads.sendUserKeyValues();
  });
  window.addEventListener('pagehide', ({ persisted }) => {
    // A course reports its last values when its own page goes. Removed here, it goes before the record is sent.
    if (!persisted) frame.remove();
    server.outlivesPage = !persisted;
    uploads.sendUserKeyValues();
    // Pages of the client that did not open this window hear of its end by this.
    if (!persisted) write('shouldClose', 'yes');
  });

  try {
    const reply = await initializeUser(server, launch);
    attempt.begin(launch.userId, launch.student_name, reply);
    uploads.resumeNewest(reply);
    if (reply.templateFileUrl) logo = `${location.protocol}//${location.hostname}${reply.templateFileUrl}`;
    write('communicationid', String(reply.communicationid));
    write('lesson_status', attempt.confirmedStatus);
    write('lesson_score', String(attempt.confirmedScore));
  } catch (failure) {
    console.warn(String(failure));
    const status = failure instanceof Error && failure.cause;
    if (status === 401) showErrorMsg();
    else showNotice(status === 403 ? 'notForYou' : 'notLoaded');
    element('tryAgain').addEventListener('click', () => location.reload());
    return;
  }
  playCourse(frame, course);
  if (launch.mobileApp === 'web') chkLogoutScenario(showErrorMsg);
  void game.initGameData();
}

/** A step of a learning path may play inside the client's page, which then takes this one away. */
function leave(): void {
  if (window.top === window) window.close();
  else (window.parent as Window & CourseWindow).API?.LMSFinish();
}

async function initializeUser(
  server: LaunchServer,
  { userId, domain_id, course_id }: CourseLaunchData,
): Promise<ScormInitializeReply> {
  const request = { studentId: userId, domainID: domain_id, courseId: course_id };
  const rows = (await server.post('/v1/Scorm/InitializeUser', JSON.stringify(request))) as
    readonly ScormInitializeReply[] | null;
  const reply = rows?.[0];
  // Without an attempt nothing that the learner does in the course could be saved.
  if (typeof reply?.lesson_status !== 'string' || !Number(reply.communicationid))
    throw new Error('The server opened no attempt.');
  const isInProgress = reply.lesson_status.toLowerCase().includes('progress');
  return isInProgress ? { ...reply, lesson_status: 'incomplete' } : reply;
}

/** Also tells a microlearning course, which an engine on the same host plays, where its own files are. */
function courseAddress({ url, coursetype }: CourseLaunchData): string {
  const address = contentAddress(url);
  if (coursetype !== 'Microlearning Course' || !address) return address;
  page.resolvePath = address.slice(0, address.lastIndexOf('/') + 1);
  return new URL('/Engines/index.html', address).href;
}

function playCourse(frame: HTMLIFrameElement, course: string): void {
  const holder = element('url-wrapper');
  const isApple = /iPod|iPhone|iPad/.test(navigator.userAgent);
  holder.classList.toggle('ios', isApple);
  frame.setAttribute('scrolling', isApple ? 'no' : 'yes');

  const show = () => {
    element('waiting').hidden = element('notLoaded').hidden = true;
    holder.hidden = false;
    holder.ariaBusy = 'true';
    frame.src = course;
    holder.append(frame);
    // Only the start file is judged: what the course opens later is its own affair.
    frame.addEventListener('load', checkStart, { once: true });
  };
  const checkStart = () => {
    holder.ariaBusy = 'false';
    frame.focus();
    if (isMissing(frame)) showNotice('notLoaded');
  };
  element('tryAgain').addEventListener('click', show);
  if (course) show();
  else showNotice('notLoaded');
}
