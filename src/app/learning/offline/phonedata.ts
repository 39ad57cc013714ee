import { inject, Service } from '@angular/core';
import { Files, Platform } from '../../../device';
import { Events } from '../../appservices/events';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { kept } from '../../appsessionobjects/kept';
import { CommonService } from '../../common/common';
import { DownloadQueue } from './downloadqueue';
import { OfflineVorodeSharedDataService } from './offlinevorodeshareddata';
import { ATTEMPTS, COURSES, SESSIONS, STATUSES } from './phonefiles';
import { type Owner, PhoneRows } from './phonerows';
import { PhoneUploads } from './phoneuploads';

/** The sign-in has work of its own first. */
const START_AFTER_MS = 2000;

/** What a clearing takes away whole; most of it only older apps have written. */
const LEFTOVERS = [
  'downloadManager.json',
  'libraryList.json',
  'learningpathList.json',
  'commonImages',
  'downloadedpackeged',
  'calcTopic',
  'calcTopicListDetails.json',
  'calcFlatData.json',
  'storedOfflineAddtoCard.json',
  'storeOfflineWishList.json',
  'offlineWishList.json',
  'doorMaterialValue.json',
];

/** Keeps the phone's copy of everything in step with the server, and takes it away. */
@Service()
export class PhoneData {
  private readonly common = inject(CommonService);
  private readonly courses = inject(OfflineVorodeSharedDataService);
  private readonly downloads = inject(DownloadQueue);
  private readonly files = inject(Files);
  private readonly platform = inject(Platform);
  private readonly session = inject(AppSessionObject);
  private readonly uploads = inject(PhoneUploads);
  /** Lists that the server can give again, except for what waits in them. */
  private readonly queues = [
    new PhoneRows(COURSES),
    new PhoneRows(ATTEMPTS),
    new PhoneRows(STATUSES),
    new PhoneRows(SESSIONS),
  ];

  constructor() {
    inject(Events).subscribe('network:online', () => void this.synchronise());
  }

  /** A learner has signed in, or the app has started with one. */
  start(): void {
    setTimeout(() => void this.synchronise(), START_AFTER_MS);
  }

  /**
   * Takes everything off the phone that the server can give again. Results that it does not have yet stay, also those of
   * other learners, and of one whose account was closed: it may be opened again. Says how many results of this learner
   * stay. Rejects when the phone refuses, and then takes away nothing.
   */
  async clear(): Promise<number> {
    const left = await this.uploads.syncVorodeLocalData();
    await this.platform.clearWebCache();
    await this.downloads.release('all');
    for (const name of LEFTOVERS) await this.files.remove(name).catch(() => undefined);
    for (const queue of this.queues) await queue.keepWaiting();
    return left;
  }

  /** Takes back what a learner has downloaded, whose account was locked. Results stay until it is open again. */
  async erase(owner: Owner): Promise<void> {
    await this.downloads.release(owner);
    await this.courses.forget(owner);
  }

  private async synchronise(): Promise<void> {
    if (!this.session.isSignedIn() || !this.common.isOnLine()) return;
    await this.uploads.syncVorodeLocalData();
    try {
      // The first screen may have asked already.
      if (!this.courses.isNew()) await this.courses.getfirttimeVorodeData();
      kept.set('AssingedCourse', 'true');
    } catch {
      // What the phone has stays.
    }
  }
}
