import { inject, Service } from '@angular/core';
import { defer, type Observable } from 'rxjs';
import { Files } from '../../device';
import * as ApiConstant from '../api/apiconstant';
import { ApiService } from '../api/apiservice';
import { CommonService } from '../common/common';

/** The phone's named JSON files, each read and written whole. Off a phone there are none and nothing is kept. */
@Service()
export class LocalBackendService {
  private readonly files = inject(Files);
  private readonly _apiService = inject(ApiService);
  private readonly _commonService = inject(CommonService);
  /** The last step on each file: whatever comes next waits for it. */
  private readonly steps = new Map<string, Promise<unknown>>();

  isMobile(): boolean {
    return this._commonService.isMobile();
  }

  /** Gives null for an empty file and fails for a missing or damaged one. */
  get<T>(file: string): Observable<T | null> {
    return defer(() => this.next(file, () => this.read<T>(file)));
  }

  /** Replaces the whole file. Rejects when the phone did not keep it. */
  set<T>(data: T, file: string): Promise<T> {
    return this.next(file, () => this.write(data, file));
  }

  /**
   * Reads, changes and writes as one step, so that no change made meanwhile is lost. `change` gets null when there is
   * nothing to read, and may give undefined to leave the file alone. What the server says is asked for before, not
   * inside. Rejects when the phone did not keep it.
   */
  update<T>(file: string, change: (old: T | null) => T | undefined): Promise<T | null> {
    return this.next(file, async () => {
      const text = this.isMobile() ? await this.files.read(file) : undefined;
      const old = text ? parsed<T>(text, file) : null;
      const data = change(old);
      return data === undefined ? old : this.write(data, file);
    });
  }

  /** Courses, topics and assignments changed since that date, which comes ready for an address. Course 0 is all. */
  getLatestVorodeData(
    domainId: string,
    courseId: string | number,
    lastSyncDate: string,
  ): Observable<unknown> {
    return this._apiService.get(
      `${ApiConstant.vorode.getLatestVorodeData}?DomainID=${domainId}&CourseID=${courseId}&LastSyncDate=${lastSyncDate}`,
    );
  }

  /** Tells the server that the phone has taken over the latest course data. */
  postSyncedcall(domainId: string, courseId: string | number): Observable<unknown> {
    return this._apiService.post(
      `${ApiConstant.vorode.postSyncedcall}?DomainID=${domainId}&CourseID=${courseId}`,
    );
  }

  private async read<T>(file: string): Promise<T | null> {
    const text = this.isMobile() ? await this.files.read(file) : undefined;
    if (text === undefined) throw new Error(`There is no file ${file}`);
    return text === '' ? null : (JSON.parse(text) as T);
  }

  private async write<T>(data: T, file: string): Promise<T> {
    if (this.isMobile()) await this.files.write(file, JSON.stringify(data));
    return data;
  }

  private next<T>(file: string, step: () => Promise<T>): Promise<T> {
    const turn = (this.steps.get(file) ?? Promise.resolve()).then(step);
    this.steps.set(
      file,
      turn.catch(() => undefined),
    );
    return turn;
  }
}

/** A damaged file stays damaged: its next change starts anew, or nothing could ever be kept there again. */
function parsed<T>(text: string, file: string): T | null {
  try {
    return JSON.parse(text) as T;
  } catch (failure) {
    console.error(`${file} is damaged`, failure);
    return null;
  }
}
