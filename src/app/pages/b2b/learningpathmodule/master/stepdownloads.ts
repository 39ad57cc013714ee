import { DestroyRef, inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppBase } from '../../../../appbase';
import { type Id, sameId } from '../../../../learning/courses/course';
import { DownloadQueue } from '../../../../learning/offline/downloadqueue';
import { OfflinvOrodeingPathService } from '../../../../learning/offline/offlinelearningpath';
import type { PhoneStep } from '../../../../learning/offline/phonefiles';
import type { PathNode } from './pathtree';
import { hasStepPackage } from './stepview';

/** Keeps steps of the open path on the phone. */
@Service({ autoProvided: false })
export class StepDownloads {
  private readonly base = inject(AppBase);
  private readonly translate = inject(TranslateService);
  private readonly downloads = inject(DownloadQueue);
  private readonly phone = inject(OfflinvOrodeingPathService);
  private readonly life = inject(DestroyRef);
  private readonly tried = new Set<Id>();

  /** From 0 to 100, undefined while the step is not being downloaded. */
  progressOf({ step }: PathNode): number | undefined {
    const running = this.downloads
      .running()
      .find(({ area, item }) => area === 'LEARNINGPATH' && sameId(item.id, step.ModuleID));
    return running && (running.percent ?? 0);
  }

  /** Tells the learner when it did not come. */
  async download(node: PathNode): Promise<void> {
    if (!this.base._commonService.isOnLine()) this.say('Please_check_internet_connectivity');
    else if ((await this.fetch(node)) === 'failed') this.say('DOWNLOADFAILED');
  }

  /** The next course that nobody has asked for. Each is tried once a visit: what fails now fails again. */
  async downloadNext(nodes: readonly PathNode[]): Promise<boolean> {
    const isDue = ({ step }: PathNode) =>
      (step as PhoneStep).IsDownloadedOffline === '0' &&
      hasStepPackage(step) &&
      step.Availability === 'LAUNCH' &&
      !this.tried.has(step.ModuleID);
    const node = nodes.find(isDue);
    if (!node || !this.base._commonService.isOnLine() || this.life.destroyed) return false;
    this.tried.add(node.step.ModuleID);
    await this.fetch(node);
    return true;
  }

  private fetch({ step, pathId }: PathNode) {
    return this.phone.downloadFileQueue({ ...step, Ref_LearningPath_ID: pathId });
  }

  private say(key: string): void {
    this.base._modalService.error(this.translate.instant(key));
  }
}
