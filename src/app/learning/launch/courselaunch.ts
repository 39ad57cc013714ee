import { HttpErrorResponse } from '@angular/common/http';
import { inject, injectAsync, type Provider, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { Network, Windows } from '../../../device';
import { setRecordAside } from '../../../scorm/leftrecords';
import { localMoment } from '../../../wire/times';
import { AppBase } from '../../appbase';
import { PageCodes } from '../../appservices/logging/pagecodes';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept, keptRecords } from '../../appsessionobjects/kept';
import { isVimeo } from '../../common/filmhost';
import { NEWS } from '../../common/networkwatch';
import { refreshOnNews } from '../freshdata';
import { Helpers } from '../../helpers';
import { SessionTimeoutService } from '../../pagescripts/sessiontimeout';
import { sameId, type VorodeCourse } from '../courses/course';
import { contentAddress, documentViewer, isFilmOrSound, isPackage, viewerOf } from './courseaddress';
import { CourseReports, lengthOf } from './coursereports';
import { type CoursePlace, CourseWindows } from './coursewindows';
import { InPagePlay } from './inpageplay';
import { LaunchPages } from './launchpages';
import type { LaunchHost, LaunchItem } from './launchitem';
import { PendingAttempts } from './pendingattempts';
import { guardStorage } from './storageguard';
import { VorodeSharedDataService } from '../courses/vorodeshareddata';
import { OpenDocument } from '../opendocument';

/** One launch, from the learner's click until the course is over and its results are shown. */
interface Play {
  readonly course: LaunchItem;
  /** What the learner wants to see, whoever shows it. */
  readonly content: string;
  /** Where a film goes on, as HH:MM:SS. */
  position: string;
  /** By this moment the server knows the session again. */
  readonly startedAt: string;
  /** Absent once the screen is gone or shows another course. */
  host?: LaunchHost;
  /** For a moment a second click means the first one. */
  isOpening: boolean;
}

const REPORT_AFTER_MS = 1000;
/** Longer than that no course waits until an earlier one has been sent. */
const PATIENCE_MS = 5000;

/** Nobody can tell how far the learner got in these: who has opened them has done them. */
const DONE_WHEN_OPENED = ['Single File Course', 'You Tube Course', 'Direct Linked Course'];

/**
 * Launches courses and brings back what the learner did in them. Joining the learning path first is the screen's part.
 */
@Service({ autoProvided: false })
export class CourseLaunch {
  private readonly base = inject(AppBase);
  private readonly translate = inject(TranslateService);
  private readonly windows = inject(Windows);
  private readonly documents = inject(OpenDocument);
  private readonly network = inject(Network);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);
  private readonly attempts = inject(PendingAttempts);
  private readonly pages = inject(LaunchPages);
  private readonly courseWindows = inject(CourseWindows);
  private readonly reports = inject(CourseReports);
  /** For the screen, which shows it. */
  readonly inPage = inject(InPagePlay);
  private readonly copies = injectAsync(() => import('./phonecopies').then((file) => file.PhoneCopies));
  private latest?: Play;
  /** Records of which the learner has heard that they could not be sent yet. */
  private told: readonly string[] = [];

  constructor() {
    refreshOnNews(() => this.withdrawWarning());
  }

  /** Call it with the learner's click: windows that open later are blocked. */
  launchCourse(course: LaunchItem, host: LaunchHost): void {
    const { latest } = this;
    if (latest?.isOpening && latest.host === host && sameId(latest.course.id, course.id)) return;
    if (course.IsDownloaded === '1' && this.base._commonService.isMobile()) {
      void this.playCopy(course, host);
      return;
    }
    if (!this.base._commonService.isOnLine() || this.network.type === 'none') {
      this.say('Please_check_internet_connectivity');
      return;
    }
    if (!course.launchURL) return this.say('COURSEDIDNOTSTART');
    // A step's launch is told by its path.
    if (!course.pathId) this.log(course);
    const content = contentAddress(course, {
      domainProtoCol: this.base.domainProtoCol,
      domainUrl: this.base.session(enAppSession.domainUrl),
    });
    const position = lengthOf(course);
    const play: Play = { course, content, position, startedAt: localMoment(), host, isOpening: true };
    this.release(host);
    this.latest = play;
    if (course.type === 'Direct Linked Course') this.launchDirectLink(play);
    else if (viewerOf(course, content) === 'library') this.showDocument(play, host);
    else void this.launchWin(play);
  }

  /** Shows any page of the organisation in the course window. `path` begins with its host. */
  launchDirectURL(path: string, course: LaunchItem, host: LaunchHost): void {
    const isHostNamed = this.base._commonService.isMobile() || location.hostname.includes('localhost');
    const isComplete = !isHostNamed || /^https?:/i.test(path);
    const place = this.courseWindows.open(course);
    if (!place) return this.say('COURSEWINDOWBLOCKED');
    void place.show(isComplete ? path : this.base.domainProtoCol + path).then(() => host.refresh());
  }

  /** The course as the learner has left it, although the server may not know that yet. */
  asLeft(course: VorodeCourse): VorodeCourse {
    return this.attempts.asLeft(course);
  }

  /** The screen shows another course: nothing may open for the one before. */
  release(host: LaunchHost): void {
    if (this.latest?.host === host) this.latest.host = undefined;
  }

  private async playCopy(course: LaunchItem, host: LaunchHost): Promise<void> {
    this.base.log(
      'VORODE',
      'LAUNCHOFFLINESCORM',
      'LAUNCHOFFLINESCORMCLICKED',
      'USERCLICKEDONOFFLINELAUNCHSCORM',
      course.name,
    );
    this.release(host);
    const play: Play = {
      course,
      content: '',
      position: '',
      startedAt: localMoment(),
      host,
      isOpening: true,
    };
    this.latest = play;
    const trouble = await this.copies()
      .then((copies) => copies.play(course, () => play.host, this.inPage))
      .finally(() => (play.isOpening = false));
    if (trouble) this.say(trouble);
    await this.resetAndReloadPage(play);
    if (this.base._commonService.isOnLine()) void play.host?.showPointPopup();
  }

  private launchDirectLink(play: Play): void {
    if (!this.windows.openSystemBrowser(play.content)) return this.giveUp(play, 'COURSEWINDOWBLOCKED');
    void this.findPosition(play);
    this.reportSoon(play);
  }

  /** In the viewer, or beside the page where only another program shows it. */
  private showDocument(play: Play, host: LaunchHost): void {
    const show = (address: string) => host.showPdf(address, play.course.name);
    const isShown = this.documents.ofServer(play.content, show);
    play.isOpening = false; // the document lies over the button
    if (!isShown) return;
    void this.findPosition(play);
    this.reportSoon(play);
  }

  private async launchWin(play: Play): Promise<void> {
    const { course, content } = play;
    const isMobile = this.base._commonService.isMobile();
    const place = this.placeFor(course);
    const isInPage = place === this.inPage;
    // The client is the run-time object of SCORM courses. Microlearning courses need their engine too, and steps of
    // learning paths may be games: these bring their launch page along.
    const isPlayedHere = isInPage && !course.pathId && course.type !== 'Microlearning Course';
    if (!place) return this.giveUp(play, 'COURSEWINDOWBLOCKED');
    // Whoever closes the window, however soon, may open it again.
    void place.closed?.then(() => (play.isOpening = false));
    // One window serves all launches: the times that it has left belong to the last one.
    this.reports.leaveWatched();
    this.reports.watch(course, play.startedAt);
    this.prepareStorage(course);
    const isThere = isInPage || isMobile || this.pages.areThere();
    Helpers.setLoading(true);
    try {
      const sent = this.attempts.sendAttempts();
      const enough = new Promise((goOn) => setTimeout(goOn, PATIENCE_MS));
      // The new attempt builds on the last one.
      await Promise.race([sent, enough]);
      if (!isPackage(course)) {
        const found = this.findPosition(play);
        // Only these can go on where they stopped; nothing else has to wait.
        if (isVimeo(content)) await found;
      }
      if (isPlayedHere && play.host) await this.inPage.initializeUser(course);
      else if (isInPage) this.inPage.course.set(course);
      if (!(await isThere)) {
        place.close();
        return this.giveUp(play, 'COURSEDIDNOTSTART');
      }
    } catch (error) {
      this.logError(error, 'coursedetails', 'initializeUser');
      const isRefused = error instanceof HttpErrorResponse && error.status === 403;
      return this.giveUp(play, isRefused ? 'COURSENOTFORYOU' : 'COURSEDIDNOTSTART');
    } finally {
      Helpers.setLoading(false);
    }
    if (!play.host) return place.close();

    let address = this.pages.addressFor(this.attempts.asLeft(course), content, play.position);
    if (viewerOf(course, content) === 'documents') address = documentViewer(content);
    else if (isPlayedHere && isPackage(course)) address = content;
    this.reportSoon(play);
    SessionTimeoutService.hold(true);
    const before = this.attempts.recordsOf(course.id);
    const release = guardStorage();
    await place.show(address);
    await release();
    play.isOpening = false;
    SessionTimeoutService.hold(false);
    await this.checkForPendingAPIs(play, before);
  }

  /** Undefined when the browser blocks the window. */
  private placeFor(course: LaunchItem): CoursePlace | undefined {
    const isInPage = !this.base._commonService.isMobile() && course.isLaunchInNewWindow === false;
    return isInPage ? this.inPage : this.courseWindows.open(course);
  }

  /** A new attempt takes the place of the last one, which the server may not have yet. */
  private prepareStorage({ id, name = '' }: LaunchItem): void {
    try {
      setRecordAside(keptRecords);
    } catch (error) {
      this.logError(error, 'coursedetails', 'launchWin');
    }
    kept.set('shouldClose', 'no');
    // A step of a path starts without its course's page, which would have named it.
    kept.set('courseId', String(id));
    kept.set('courseName', this.base._encryptedStorage.encrypt(name));
  }

  /** Tells the server that the course is open and learns where a film goes on. */
  private async findPosition(play: Play): Promise<void> {
    const request = {
      DomainID: Number(this.base.session(enAppSession.domainID)),
      CourseID: Number(play.course.id),
      Status: 'InProgress',
      AccessedTime: play.startedAt,
    } as const;
    const reply = this._vorodeSharedDataService.nonSCORMLaunchStatus(request);
    const rows = await firstValueFrom(reply).catch(() => undefined);
    if (isVimeo(play.content)) play.position = rows?.[0]?.AccessedTime || '00:00:00';
  }

  /** Packages and films of the Vimeo player report by themselves. */
  private reportSoon(play: Play): void {
    const { course, content, position, startedAt } = play;
    setTimeout(async () => {
      play.isOpening = false;
      if (DONE_WHEN_OPENED.includes(course.type ?? '')) {
        if (await this.reports.setCompletion(course, startedAt)) await this.resetAndReloadPage(play);
      } else if (isFilmOrSound(course) && !isVimeo(content)) {
        await this.reports.setIncompleteStatus(course, startedAt, position);
      }
    }, REPORT_AFTER_MS);
  }

  /** The course is over: sends what it has left behind, then shows where the learner stands. */
  private async checkForPendingAPIs(play: Play, before: readonly string[]): Promise<void> {
    this.reports.leaveWatched();
    await this.attempts.sendAttempts();
    const late = this.attempts.recordsOf(play.course.id).filter((record) => !before.includes(record));
    this.told = [...this.told, ...late];
    if (late.length) this.say('PROGRESSWAITS');
    kept.set('shouldClose', 'no');
    await this.resetAndReloadPage(play);
    setTimeout(() => void play.host?.showPointPopup(), 1000);
  }

  /** Shows where the learner stands now, also when the screen that launched the course has gone. */
  private async resetAndReloadPage({ host }: Play): Promise<void> {
    if (host) return host.refresh();
    this.base._commonService.eventParam(NEWS);
  }

  /** Once everything has arrived of which the learner was told that it could not be sent yet. */
  private withdrawWarning(): void {
    const late = this.told.filter((record) => this.attempts.recordsOf().includes(record));
    if (this.told.length && !late.length)
      this.base._modalService.withdraw(this.translate.instant('PROGRESSWAITS'));
    this.told = late;
  }

  private log({ name }: LaunchItem): void {
    this.base._loggingService.SendActivityData(
      PageCodes.PG_B2B_USER_VORODE_COURSEDETAILS,
      'Click',
      'course',
      'loadobject',
      'Button clicked',
      'Launch course',
    );
    this.base.log('VORODE', 'LAUNCHSCORM', 'LAUNCHSCORMCLICKED', 'USERCLICKEDONLAUNCHSCORM', name);
  }

  private logError(error: unknown, component: string, operation: string): void {
    this.base._globalErrorHandler.logError(error, 'Vorode', component, operation, location.href);
  }

  private giveUp(play: Play, key: string): void {
    play.isOpening = false;
    if (play.host) this.say(key);
  }

  private say(key: string): void {
    this.base._modalService.error(this.translate.instant(key));
  }
}

/** What a feature provides on its route so that its screens can launch. They also show `<app-courseplayer>`. */
export const LAUNCHING: Provider[] = [CourseLaunch, CourseReports, CourseWindows, InPagePlay];
