/*
 * Stands in for the server, the phone's files and the device's state in tests of logging. Tests
 * register the providers, steer the outcome through the public fields and look at what was posted
 * in received or through at. The provided functions read those fields at each call, so a test may
 * change them midway.
 */
import type { Provider } from '@angular/core';
import { defer, type Observable } from 'rxjs';
import { DeviceInfo, Files } from '../../../device';
import { ApiService } from '../../api/apiservice';
import { CommonService } from '../../common/common';

/** The server and the phone, as far as logging needs them. */
export class LoggedWorld {
  /** What the server accepted, in order. */
  readonly received: { readonly path: string; readonly body: unknown }[] = [];
  /** Paths and bodies for which the server is down. */
  refuses: (path: string, body: unknown) => boolean = () => false;
  readonly files = new Map<string, string>();
  isPhone = false;
  isOnline = true;
  /**
   * Counts subscriptions to getIpAddress, not calls, because of the defer.
   */
  lookUps = 0;
  lookUp: () => Promise<unknown> = () => Promise.resolve({ ip: '203.0.113.7' });

  readonly providers: Provider[] = [
    {
      provide: ApiService,
      useValue: {
        post: this.post.bind(this),
        postExternal: this.post.bind(this),
        guid: () => crypto.randomUUID(),
      },
    },
    {
      provide: CommonService,
      useValue: {
        ipAddress: '',
        devicePlatform: 'Android',
        isMobile: () => this.isPhone,
        isOnLine: () => this.isOnline,
        platform: () => 'chrome',
        getVersion: () => '1.0.0',
        getIpAddress: () =>
          defer(() => {
            this.lookUps++;
            return this.lookUp();
          }),
      },
    },
    { provide: DeviceInfo, useValue: {} },
    {
      provide: Files,
      useValue: {
        // A path that was never written gives undefined.
        read: (path: string) => Promise.resolve(this.files.get(path)),
        write: (path: string, text: string) => Promise.resolve(void this.files.set(path, text)),
      },
    },
  ];

  /** What the server accepted under a path, without the path's query. */
  at<T>(path: string): T[] {
    // 'v2/Log/SaveActivity?domainID=7' is found under 'v2/Log/SaveActivity'. T is the caller's
    // word and is not checked.
    return this.received.filter((post) => post.path.split('?')[0] === path).map((post) => post.body as T);
  }

  private post(path: string, body: unknown): Observable<unknown> {
    // Nothing happens until someone subscribes, and each subscription posts anew. A refused post
    // errors and leaves no trace in received.
    return defer(async () => {
      if (!this.isOnline || this.refuses(path, body)) throw new Error('No connection');
      this.received.push({ path, body });
      return null;
    });
  }
}
