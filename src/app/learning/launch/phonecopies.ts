import { inject, Service } from '@angular/core';
import { BackButton, Files, Screen, Windows } from '../../../device';
import { percentDecoded } from '../../../wire/escapes';
import { CommonService } from '../../common/common';
import { Helpers } from '../../helpers';
import { OfflinvOrodeingPathService } from '../offline/offlinelearningpath';
import { OfflineVorodeSharedDataService } from '../offline/offlinevorodeshareddata';
import { DownloadQueue } from '../offline/downloadqueue';
import { placeOf } from '../offline/packageplace';
import { PhoneAttempts } from '../offline/phoneattempts';
import { PhoneUploads } from '../offline/phoneuploads';
import { OpenDocument } from '../opendocument';
import { isPackage } from './courseaddress';
import { type InPagePlay, runTimeObject } from './inpageplay';
import type { LaunchHost, LaunchItem } from './launchitem';
import { guardStorage } from './storageguard';

/** Above all that screens and menus register. */
const BACK_PRIORITY = 9999;
/** Longer than that nobody waits to hear where the learner stopped on another device. */
const PATIENCE_MS = 5000;

type Trouble = 'COPYISGONE' | 'PHONEISFULL';
type Host = () => LaunchHost | undefined;

/** Plays what a phone has downloaded, with or without a connection. */
@Service()
export class PhoneCopies {
  private readonly attempts = inject(PhoneAttempts);
  private readonly backButton = inject(BackButton);
  private readonly common = inject(CommonService);
  private readonly courses = inject(OfflineVorodeSharedDataService);
  private readonly downloads = inject(DownloadQueue);
  private readonly files = inject(Files);
  private readonly documents = inject(OpenDocument);
  private readonly paths = inject(OfflinvOrodeingPathService);
  private readonly screen = inject(Screen);
  private readonly uploads = inject(PhoneUploads);
  private readonly windows = inject(Windows);

  /**
   * Settles once the course is over and the phone has kept its results, else with the key of what to tell the learner. `host`
   * says which screen still waits for it.
   */
  async play(item: LaunchItem, host: Host, frame: InPagePlay): Promise<Trouble | undefined> {
    const place = placeOf(item);
    // "index.html?lang=en" names a file and what it is told.
    const [startFile] = (item.courseStartFile ?? '').split(/[?#]/);
    // Packages name it as an address ("My%20course/start.html"), and some as Windows does.
    const file = percentDecoded(startFile).replaceAll('\\', '/') || 'index.html';
    const start = isPackage(item) ? `${place}/${file}` : place;
    if (!place || !(await this.files.exists(start))) {
      await this.downloads.discard(place);
      return 'COPYISGONE';
    }
    this.downloads.openPlace = place;
    try {
      if (!isPackage(item) && !(await this.open(item, start, host))) return undefined;
      await this.paths.reportOpened(item);
      if (isPackage(item)) await this.playPackage(item, start, host, frame);
      else await this.attempts.setProgressfornonscormfile(item);
      return undefined;
    } catch (failure) {
      console.error(failure);
      return 'PHONEISFULL';
    } finally {
      this.downloads.openPlace = '';
      void this.uploads.syncVorodeLocalData();
    }
  }

  private async playPackage(item: LaunchItem, start: string, host: Host, frame: InPagePlay): Promise<void> {
    if (this.common.isOnLine()) {
      Helpers.setLoading(true);
      const enough = new Promise((goOn) => setTimeout(goOn, PATIENCE_MS));
      await Promise.race([this.catchUp(item), enough]);
      Helpers.setLoading(false);
    }
    if (!host()) return;
    const attempt = await this.attempts.begin(item);
    const leave = () => frame.courseURL.set('');
    const [query = ''] = /[?#].*/.exec(item.courseStartFile ?? '') ?? [];
    const address = this.files.address(start) + query;
    const runTime = runTimeObject({
      get: (name) => attempt.get(name),
      set: (name, value) => attempt.set(name, value),
      // Apple phones keep a course open until the learner closes it.
      finish: () => this.common.onlyforIos() || leave(),
      showPDF: (file) => void this.openLink(file, start, item, host),
    });
    const results: Promise<void>[] = [];
    const game = await this.paths.gameOf(item, (kept) => results.push(kept));
    const release = this.backButton.register(BACK_PRIORITY, leave);
    const giveBack = guardStorage();
    const orientation = item.pathId ? item.CourseOrientations?.toLowerCase() : 'landscape';
    if (orientation === 'landscape' || orientation === 'portrait') this.screen.lockOrientation(orientation);
    try {
      frame.course.set(item);
      await frame.play(address, { ...runTime, ...game });
    } finally {
      release();
      this.screen.unlockOrientation();
      await giveBack();
    }
    await this.attempts.finish();
    await Promise.all(results);
  }

  private async catchUp({ id }: LaunchItem): Promise<void> {
    await this.uploads.syncVorodeLocalData();
    await Promise.allSettled([this.courses.getScormData(), this.paths.initGameData(id)]);
  }

  /** A course links to documents beside its start page, and to the web. */
  private async openLink(link: string, start: string, item: LaunchItem, host: Host): Promise<void> {
    if (/^https?:/i.test(link)) return void this.windows.openSystemBrowser(link);
    const path = new URL(link, `file:///${encodeURI(start)}`).pathname.slice(1);
    await this.open(item, percentDecoded(path), host);
  }

  private open({ name }: LaunchItem, path: string, host: Host): Promise<boolean> {
    return this.documents.ofPhone(path, (address) => host()?.showPdf(address, name));
  }
}
