import type { Id } from '../courses/course';

/**
 * Progress in learning paths that waits on the phone for a connection. An optional dependency, as the phone's courses
 * are.
 */
export abstract class OfflinvOrodeingPathService {
  /** Keeps a step's report for later. Rejects when the phone did not take it. */
  abstract offileStorvOrodeingpathIDStatus(
    domainId: Id,
    pathId: Id,
    action: 'Percentage' | 'LastAccessedDate',
    moduleName: string,
    moduleId: Id,
  ): Promise<unknown>;
  /** Sends what waits. Rejects when some of it has to wait on. */
  abstract postSyncronizingLPStepDetailswithserver(): Promise<unknown>;
}
