import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { type CourseWindow, Screen, Windows } from '../../../device';
import { storeRecord } from '../../../scorm/leftrecords';
import { leaveWatched, leftWatched } from '../../../scorm/watchedrecords';
import type { LaunchKey } from '../../../wire/launchkeys';
import { AppBase } from '../../appbase';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept, keptRecords, type PlainKey } from '../../appsessionobjects/kept';
import type { LaunchItem } from './launchitem';
import { isFilmOrSound, isPackage } from './courseaddress';

/** Where a course is played. */
export interface CoursePlace {
  /** Settles once the course is over, by its own word or because the learner has closed it. */
  show(address: string): Promise<void>;
  /** For a place that is not needed after all. */
  close(): void;
  /** Where the learner can close it while the course still loads. */
  readonly closed?: Promise<void>;
}

const PHONE_OPTIONS =
  'hardwareback=no,location=no,zoom=no,disallowoverscroll=yes,allowInlineMediaPlayback=yes,enableViewportScale=yes,useWideViewPort=no';

/** What a phone copies from the course's storage into its own, and how often. */
const PACKAGE_KEYS = [
  'UserKeyValues',
  'KnownPlaces',
  'lesson_status',
  'lesson_score',
  'APIError',
  'pending_SCORM_data',
  'courseLaunchEnvironment',
] as const;
const FILM_KEYS = ['CurrentSessionTime', 'TotalAccessTime'] as const;

/** Shows courses in windows of their own and follows them until they are closed. */
@Service({ autoProvided: false })
export class CourseWindows {
  private readonly base = inject(AppBase);
  private readonly translate = inject(TranslateService);
  private readonly windows = inject(Windows);
  private readonly screen = inject(Screen);
  private readonly timers = new Set<ReturnType<typeof setTimeout>>();

  /** Undefined when the browser blocks the window. */
  open(course: LaunchItem): CoursePlace | undefined {
    return this.base._commonService.isMobile() ? this.onPhone(course) : this.inBrowser(course);
  }

  private inBrowser(course: LaunchItem): CoursePlace | undefined {
    const page = this.windows.openPage('Course', featuresFor(course), this.translate.instant('LOADING'));
    return (
      page && {
        close: () => page.close(),
        closed: page.closed,
        show: (address) => {
          page.show(address);
          return page.closed;
        },
      }
    );
  }

  private onPhone(course: LaunchItem): CoursePlace {
    return {
      close() {},
      show: (address) => {
        kept.set('lesson_status', this.translate.instant(course.courseStatus || 'NOTSTARTED'));
        kept.set('lesson_score', String(Number(course.Score) || 0));
        this.clearAllIntervals();
        return this.follow(this.windows.open(address, 'Course', PHONE_OPTIONS, course.name), course);
      },
    };
  }

  private follow(page: CourseWindow, course: LaunchItem): Promise<void> {
    const orientation = course.CourseOrientations?.toLowerCase();
    const keys = isPackage(course) ? PACKAGE_KEYS : isFilmOrSound(course) ? FILM_KEYS : [];
    let isOpen = true;
    const look = async () => {
      await copy(page, keys);
      if (isPackage(course)) {
        await this.openDocument(page, course);
        if ((await page.read('shouldClose')) === 'yes') return page.close();
      }
      if (isOpen) this.after(isPackage(course) ? 2000 : 300, look);
    };
    return new Promise((settle) => {
      page.on(async ({ type }) => {
        if (type === 'loadstart' && (orientation === 'landscape' || orientation === 'portrait'))
          this.screen.lockOrientation(orientation);
        if (type === 'loadstop' && keys.length) {
          this.clearAllIntervals();
          this.after(isPackage(course) ? 5000 : 200, look);
        }
        if (type === 'loaderror') {
          // The window has no bar: the learner could not leave the empty page.
          page.close();
          this.base._modalService.error(this.translate.instant('COURSEDIDNOTSTART'));
        }
        if (type !== 'exit') return;
        isOpen = false;
        this.clearAllIntervals();
        this.screen.unlockOrientation();
        // Its page has written its last values while it went. Not every phone still tells them.
        const last = copy(page, keys).then(() => takeWatched(page));
        await Promise.race([last, new Promise((resume) => setTimeout(resume, 1000))]);
        settle();
      });
    });
  }

  /** A course on a phone cannot show documents itself. */
  private async openDocument(page: CourseWindow, { launchURL = '' }: LaunchItem): Promise<void> {
    const address = await page.read('pdfurl');
    if (!address) return;
    await page.write('pdfurl', '');
    const { _appSessionObject, _commonService } = this.base;
    const folder = _commonService.getProcessedUrl(_appSessionObject.text(enAppSession.domainUrl), launchURL);
    this.windows.openSystemBrowser(/^http/i.test(address) ? address : `${folder}/${address}`);
  }

  private after(milliseconds: number, action: () => void): void {
    this.timers.add(setTimeout(action, milliseconds));
  }

  /** Stops watching the course. Timers of the rest of the app go on. */
  private clearAllIntervals(): void {
    for (const timer of this.timers) clearTimeout(timer);
    this.timers.clear();
  }
}

async function copy(page: CourseWindow, keys: readonly (LaunchKey & PlainKey)[]): Promise<void> {
  for (const key of keys) {
    const value = (await page.read(key)) ?? '';
    if (key === 'UserKeyValues' && value) storeRecord(keptRecords, value);
    else kept.set(key, value);
  }
}

/** Films that the course window could not report itself. From now on the app sees to them. */
async function takeWatched(page: CourseWindow): Promise<void> {
  const key: LaunchKey = 'LeftWatchedRecords';
  const list = await page.read(key);
  const records = leftWatched({ getItem: () => list });
  if (!records.length) return;
  for (const record of records) leaveWatched(keptRecords, record);
  await page.write(key, '');
}

function featuresFor({ Course_Width, Course_Height }: LaunchItem): string {
  const size = `width=${Course_Width || screen.width}px, height=${Course_Height || screen.height - 100}px`;
  return `toolbar=no, location=no, directories=no, status=no, menubar=no,navigationbar=no, scrollbars=Yes, resizable=Yes, copyhistory=no, ${size}, top=0, left=0`;
}
