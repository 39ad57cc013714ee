import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { leaveWatched } from '../../../../scorm/watchedrecords';
import { WatchedTime } from '../../../../scorm/watchedtime';
import { localMoment, momentText, msToHMS } from '../../../../wire/times';
import * as ApiConstant from '../../../api/apiconstant';
import { ApiService } from '../../../api/apiservice';
import { AppBaseComponent } from '../../../appbase';
import { LinkSignIn } from '../../../appservices/linksignin';
import { PageCodes } from '../../../appservices/logging/pagecodes';
import { MultiTenancy } from '../../../appservices/multitenancy';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { kept, keptRecords } from '../../../appsessionobjects/kept';
import { Helpers } from '../../../helpers';
import { sameId } from '../../../learning/courses/course';
import { documentViewer } from '../../../learning/launch/courseaddress';
import { PhoneList } from '../../../learning/offline/phonelist';
import { SafePipe } from '../../../shared/pipes';
import { Viewer } from '../../../shared/viewer/viewer';
import { mediaAddress, type MediaType, mediaTypeOf } from './mediaquery';

/** Plays one item of a course for other systems, which build its address: it says what to play, and may bring a sign-in. */
@Component({
  selector: 'app-launchmedia',
  imports: [SafePipe, Viewer],
  template: `
    @if (mediaURL(); as address) {
      <h1 class="only-read">{{ heading() }}</h1>
      @switch (mediaType()) {
        @case ('audio') {
          <audio
            autoplay
            controls
            controlsList="nodownload"
            [src]="address"
            (ended)="setCompletion('COMPLETED')"
          ></audio>
        }
        @case ('video') {
          <video
            autoplay
            controls
            controlsList="nodownload"
            [src]="address"
            (ended)="setCompletion('COMPLETED')"
          ></video>
        }
        @case ('image') {
          <img alt="" [src]="address" />
        }
        @case ('pdf') {
          <app-viewer name="document" [heading]="heading()" [src]="address" (closed)="openAcademy()" />
        }
        @default {
          <iframe allow="autoplay; fullscreen" title="" [src]="address | safe"></iframe>
        }
      }
    }
  `,
  styles: `
    :host {
      position: fixed;
      inset: 0;
      z-index: var(--z-loader);
      display: grid;
      place-items: center;
      background: var(--canvas);
    }
    :host:has(video) {
      background: #000;
    }
    video,
    img {
      max-inline-size: 100%;
      max-block-size: 100%;
    }
    iframe {
      inline-size: 100%;
      block-size: 100%;
      border: 0;
    }
  `,
  host: { '(window:beforeunload)': 'leave()' },
})
export class LaunchMediaComponent extends AppBaseComponent {
  private readonly linkSignIn = inject(LinkSignIn);
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly api = inject(ApiService);
  private readonly phoneList = inject(PhoneList);
  private readonly query = inject(ActivatedRoute).snapshot.queryParamMap;
  private readonly courseId = this.token('_courseId');
  private readonly opened = new Date();
  private readonly watched = new WatchedTime();
  private readonly lastAccessed = localMoment();
  private status = 'INPROGRESS';

  protected readonly mediaType = signal<MediaType>('document');
  protected readonly mediaURL = signal('');
  protected readonly heading = computed(() =>
    this._base._commonService.getFileNameFromPath(this.mediaURL().split(/[?#]/)[0]),
  );

  constructor() {
    super();
    kept.set('shouldClose', 'no');
    inject(DestroyRef).onDestroy(() => {
      this.leave();
      this.watched.end();
    });
    void this.start();
  }

  private async start(): Promise<void> {
    await this._multiTenancy.initMultiTenancy(this._multiTenancy.domainName);
    const token = this.query.get('crunch');
    if (token) await this.signIn(token);
    this._base._loggingService.savePageSession(PageCodes.PG_B2B_USER_VORODE_VORODELAUNCHMEDIA);
    this.play(mediaAddress(this.query.get('_url') ?? '', this._base.domainProtoCol));
  }

  /** Without it the page plays for whoever is signed in here. */
  private async signIn(token: string): Promise<void> {
    const address = new URL(location.href);
    address.searchParams.delete('crunch');
    history.replaceState(history.state, '', address);
    await this.linkSignIn.signIn(token);
  }

  private play(address: string): void {
    const type = mediaTypeOf(this.token('_coursetype'), address);
    // Nobody can tell how far the learner gets in the others.
    if (type !== 'audio' && type !== 'video') void this.setCompletion('COMPLETED');
    Helpers.setLoading(false);
    if (type === 'document') return location.assign(documentViewer(address));
    this.mediaType.set(type);
    this.mediaURL.set(address);
  }

  protected openAcademy(): void {
    location.assign('/');
  }

  /** No request outlasts the page: what is left here the client sends when it opens next. */
  protected leave(): void {
    if (!this.mediaURL()) return;
    if (this._base._commonService.isMobile()) void this.setCompletion(this.status);
    const time = msToHMS(this.watched.milliseconds());
    const userCode = this._base.session(enAppSession.UserCode);
    const userId = this._base.session(enAppSession.UserAccountID);
    const record = { userCode, userId, ...this.requestFor(this.status, time), CurrentSessionTime: time };
    leaveWatched(keptRecords, JSON.stringify(record));
  }

  protected async setCompletion(status: string): Promise<void> {
    this.status = status;
    const time = msToHMS(this.watched.milliseconds());
    try {
      if (this._base._commonService.isMobile()) await this.keep(status, time);
      else await this.send(status, time);
    } catch (error) {
      this.logError(error, 'launchmedia', 'setCompletion');
    }
  }

  private async keep(courseStatus: string, time: string): Promise<void> {
    await this.phoneList.change(({ id }) => sameId(id, this.courseId), {
      AccessedTime: this.lastAccessed,
      lastAccessedDate: momentText(this.opened),
      TotalAccessTime: time,
      CurrentSessionTime: time,
      courseStatus,
      IsSyn: '0',
    });
    await this.phoneList.synchronise();
  }

  private async send(status: string, time: string): Promise<void> {
    await firstValueFrom(this.api.post(ApiConstant.vorode.postStatus, this.requestFor(status, time)));
  }

  private requestFor(Course_Status: string, TotalAccessTime: string) {
    return {
      DomainID: Number(this._base.domainId),
      CourseID: Number(this.courseId),
      Course_Status,
      LastAccessedDate: this.lastAccessed,
      TotalAccessTime,
    };
  }

  private token(name: string): string {
    return this._base._encryptedStorage.decrypt(this.query.get(name) ?? '');
  }

  private logError(error: unknown, component: string, operation: string): void {
    this._base._globalErrorHandler.logError(error, 'Vorode', component, operation, location.href);
  }
}
