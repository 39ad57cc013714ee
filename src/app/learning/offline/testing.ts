import type { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { type DownloadProgress, Downloads, Files, Platform } from '../../../device';
import { ApiService } from '../../api/apiservice';
import type { EventTexts } from '../../appservices/logging/eventlog';
import { LoggingService } from '../../appservices/logging/loggingservice';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { CommonService } from '../../common/common';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';

interface Transfer {
  readonly url: string;
  readonly progress: (now: DownloadProgress) => void;
  readonly end: () => void;
  readonly fail: () => void;
}

/** A phone whose files lie in memory, and whose transfers end when the test says so. */
export class MemoryPhone {
  readonly files = new Map<string, string>();
  readonly transfers: Transfer[] = [];
  readonly logs: EventTexts[] = [];
  isFull = false;
  isPackageDamaged = false;

  readonly providers: Provider[] = [
    provideTranslateService(),
    { provide: ApiService, useValue: {} },
    { provide: CommonService, useValue: { isMobile: () => true } },
    { provide: Platform, useValue: { system: 'android' } },
    { provide: LoggingService, useValue: { setEventlog: (...texts: EventTexts) => this.logs.push(texts) } },
    {
      provide: Files,
      useValue: {
        read: async (path: string) => this.files.get(path),
        write: async (path: string, text: string) => {
          if (this.isFull) throw new Error('full');
          this.files.set(path, text);
        },
        remove: async (path: string) => {
          for (const name of this.files.keys())
            if (name === path || name.startsWith(`${path}/`)) this.files.delete(name);
        },
      },
    },
    {
      provide: Downloads,
      useValue: {
        download: (url: string, path: string, progress: Transfer['progress']) =>
          new Promise<void>((resolve, reject) => {
            const end = () => resolve(void this.files.set(path, url));
            this.transfers.push({ url, progress, end, fail: () => reject(new Error('broken off')) });
          }),
        unzip: async (path: string, folder: string) => {
          if (!this.isPackageDamaged) this.files.set(`${folder}/index.html`, this.files.get(path) ?? '');
          return !this.isPackageDamaged;
        },
      },
    },
  ];

  signIn(user: string, domain = '12'): void {
    TestBed.inject(EncryptedStorage).set(enAppSession.UserAccountID, user);
    TestBed.inject(EncryptedStorage).set(enAppSession.domainID, domain);
  }

  keep(file: string, content: object): void {
    this.files.set(file, JSON.stringify(content));
  }

  read<T>(file: string): T {
    return JSON.parse(this.files.get(file) ?? 'null') as T;
  }
}
