import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import {
  catchError,
  combineLatest,
  firstValueFrom,
  from,
  map,
  type Observable,
  of,
  takeWhile,
  tap,
} from 'rxjs';
import { AppBase } from '../../../../appbase';
import { enAppSession } from '../../../../appsessionobjects/enappsession';
import type { Id } from '../../../../learning/courses/course';
import { showEach } from '../../../../learning/offline/newest';
import { OfflinvOrodeingPathService } from '../../../../learning/offline/offlinelearningpath';
import { PhoneUploads } from '../../../../learning/offline/phoneuploads';
import type { MasterLearningPath } from '../../../../learning/path/learningpath';
import { LearningPathService } from '../../../../learning/path/learningpathservice';
import { rowsOf } from '../../../../model/rowsof';
import { PathActivity } from '../pathactivity';
import { type PathNode, pathTree, readablePath, type ReadPath } from './pathtree';

const RETRIES = 5;
const RETRY_MS = 2000;

/** The path on the screen, with those of its nested paths that were opened. */
@Service({ autoProvided: false })
export class OpenPaths {
  private readonly base = inject(AppBase);
  private readonly _learningPathService = inject(LearningPathService);
  private readonly phone = inject(OfflinvOrodeingPathService);
  private readonly uploads = inject(PhoneUploads);
  private readonly life = inject(DestroyRef);
  private readonly activity = inject(PathActivity);
  private readonly isMobile = this.base._commonService.isMobile();
  private readonly main = signal<ReadPath | undefined>(undefined);
  /** By their ids. */
  private readonly nested = signal<ReadonlyMap<string, ReadPath>>(new Map());
  private retries = 0;

  readonly path = this.main.asReadonly();
  readonly nodes = computed(() => {
    const path = this.main();
    return path ? pathTree(path, this.nested()) : [];
  });

  /** Loads all of them anew, as long as the learner is here. */
  load(pathId: Id): Observable<unknown> {
    // The server can only count what it has.
    const sent = this.isMobile && this.main() ? this.uploads.syncVorodeLocalData() : undefined;
    return combineLatest([this.fetch(pathId, sent), ...this.fetchNested(sent)]).pipe(
      takeWhile(() => !this.life.destroyed),
      tap(([path, ...nested]) => {
        this.main.set(path);
        // Others may have been opened meanwhile.
        this.nested.update((old) => new Map([...old, ...nested]));
      }),
    );
  }

  isOpen(id: string): boolean {
    return this.nested().has(id);
  }

  /** False when a nested path did not load. */
  async open(id: string): Promise<boolean> {
    this.activity.record('Get Learning path data');
    try {
      await showEach(this.fetch(id), (path) => {
        if (path) this.nested.update((old) => new Map([...old, [id, path]]));
      });
      return this.isOpen(id);
    } catch (error) {
      const place = ['Learning Path', 'Learning Path Details', 'getInternalLPData', location.href] as const;
      this.base._globalErrorHandler.logError(error, ...place);
      return false;
    }
  }

  /** The path that holds the step. */
  holderOf({ pathId }: PathNode): ReadPath {
    return this.nested().get(String(pathId)) ?? this.main()!;
  }

  /** Those that don't come stay as they are. */
  private fetchNested(sent?: Promise<unknown>): Observable<readonly [string, ReadPath]>[] {
    return [...this.nested()].map(([id, known]) =>
      this.fetch(id, sent).pipe(
        catchError(() => of(known)),
        map((path) => [id, path ?? known] as const),
      ),
    );
  }

  private fetch(pathId: Id, sent?: Promise<unknown>): Observable<ReadPath | undefined> {
    const found = this.isMobile ? this.phone.sycronizationLPDetails(pathId, sent) : from(this.ask(pathId));
    return found.pipe(
      map((path) => path && readablePath(path, this.base.session(enAppSession.DateFormatID))),
    );
  }

  /** A server that is still working out a path answers with nothing at first. */
  private async ask(pathId: Id): Promise<MasterLearningPath | undefined> {
    const { domainId } = this.base;
    const reply = await firstValueFrom(this._learningPathService.getLPWithCourseDetails(domainId, pathId));
    if (reply) return rowsOf<MasterLearningPath>(reply)[0];
    if (this.retries >= RETRIES || this.life.destroyed) throw new Error('The reply is empty');
    this.retries++;
    await new Promise((resume) => setTimeout(resume, RETRY_MS));
    return this.ask(pathId);
  }
}
