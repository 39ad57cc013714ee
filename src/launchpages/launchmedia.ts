import { decryptToken } from '../wire/ciphers.ts';
import { readLaunchQuery, type CourseLaunchData } from '../wire/launchdata.ts';
import { pauseAfter } from '../scorm/pauses.ts';
import { forgetWatched, leaveWatched, type WatchedRecord } from '../scorm/watchedrecords.ts';
import { isOnFilmHost } from '../wire/filmhost.ts';
import { localMoment, secTOhhmmss } from '../wire/times.ts';
import { Film } from './film.ts';
import { elementFor } from './mediaelements.ts';
import {
  chkLogoutScenario,
  contentAddress,
  element,
  isLeftOver,
  queryOfParent,
  read,
  showNotice,
  storePassPhrase,
  vimeoPlayerHost,
  withStorage,
  write,
} from './page.ts';
import { LaunchServer } from './server.ts';
import { Session } from './session.ts';

const isOwnQuery = location.search === '' || location.search.includes('&data=');
const launch = readLaunchQuery(
  isOwnQuery ? location.search : queryOfParent(),
  storePassPhrase,
  read('learningPathId'),
);
if (launch && isLeftOver(launch)) showNotice('errorMsg');
// A course without an address may come as "https://null".
else if (launch && !/(^|\/)null$/.test(launch.url)) initParams(launch);
else {
  showNotice('nothingToPlay');
  window.close();
}

function initParams(launch: CourseLaunchData): void {
  // A phone's course window still has those of the film before.
  write('CurrentSessionTime', '');
  write('TotalAccessTime', '');
  const holder = element('url-wrapper');
  const session = new Session(launch.p_TotalAccessTime);
  const server = new LaunchServer(launch);
  server.outlivesPage = true; // learners close the window as soon as the film is over
  let isCompleted = launch.oldStatus.toLowerCase().includes('completed');
  let film: Film | undefined;
  const openedAt = localMoment();

  const setCompletion = () => {
    if (isCompleted) return;
    // A phone's app would count the time once more.
    session.isReported = true;
    write('CurrentSessionTime', '');
    write('lesson_status', 'completed');
    void complete(launch, server, session).then(() => {
      if (!film || isCompleted) return;
      isCompleted = true;
      film.resetVimeoPlayerWithControls();
    });
  };

  const { coursetype } = launch;
  const address = contentAddress(launch.url);
  holder.hidden = false;
  // A phone keeps the name where this page cannot read it.
  const name = decryptToken(read('courseName') ?? '', storePassPhrase);
  const heading = Object.assign(document.createElement('h1'), { textContent: name || document.title });
  heading.className = name && coursetype === 'Audio Course' ? '' : 'only-read';
  holder.append(heading);
  const isOnHost = !!address && isOnFilmHost(new URL(address), vimeoPlayerHost, location.href);
  if (coursetype === 'Video Course' && isOnHost) {
    film = new Film(holder, address, session, setCompletion);
    film.initVimeo(isCompleted);
  } else {
    const shown = address && elementFor(coursetype, address, setCompletion);
    if (shown) holder.append(shown);
    else showNotice('nothingToPlay');
  }

  element('waiting').hidden = true;
  element('tryAgain').addEventListener('click', () => location.reload());
  if (launch.mobileApp !== 'web') return;
  chkLogoutScenario(() => showNotice('errorMsg'));
  // A phone's app reads how far the film got. On the web another film may write to the same keys.
  window.addEventListener('pagehide', ({ persisted }) => {
    if (persisted) return;
    if (film?.isResumed && !session.isReported) {
      const seen = watched(launch, session, 'InProgress', openedAt);
      withStorage(() => leaveWatched(localStorage, JSON.stringify({ ...seen, isFirstTime: !isCompleted })));
    }
    write('shouldClose', 'yes');
  });
}

/** How far the learner has got, as the client tells the server. */
const watched = (
  { userCode, userId, domain_id, course_id }: CourseLaunchData,
  session: Session,
  Course_Status: 'InProgress' | 'COMPLETED',
  LastAccessedDate = localMoment(),
): WatchedRecord => ({
  userCode,
  userId,
  DomainID: Number(domain_id),
  CourseID: Number(course_id),
  Course_Status,
  LastAccessedDate,
  TotalAccessTime: secTOhhmmss(session.position),
  CurrentSessionTime: session.getSessionTime(),
});

/**
 * Goes on until the server has it: the learner has seen the film to its end only once. When the window is closed
 * before, the client goes on with the record.
 */
async function complete(launch: CourseLaunchData, server: LaunchServer, session: Session): Promise<void> {
  const seen = watched(launch, session, 'COMPLETED');
  const record = JSON.stringify(seen);
  const status = {
    DomainID: launch.domain_id,
    CourseID: launch.course_id,
    Course_Status: seen.Course_Status,
    LastAccessedDate: seen.LastAccessedDate,
    // The client means the play head by the one and the session by the other; this page has always done the reverse.
    TotalAccessTime: seen.CurrentSessionTime,
    CurrentSessionTime: seen.TotalAccessTime,
  };
  withStorage(() => leaveWatched(localStorage, record));
  for (let failures = 1; ; failures++) {
    try {
      await server.post('/v1/courses/Status', JSON.stringify(status), { password: launch.pass });
      withStorage(() => forgetWatched(localStorage, record));
      return;
    } catch (failure) {
      console.warn(String(failure));
      await new Promise((resolve) => setTimeout(resolve, pauseAfter(failures)));
    }
  }
}
