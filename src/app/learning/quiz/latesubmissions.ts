import { inject, Injector, Service } from '@angular/core';
import { inTime } from '../../api/intime';
import { CommonService } from '../../common/common';
import { AssessmentSharedDataService } from './assessmentshareddata';
import { AttemptStore } from './attemptstore';

/** Hands in what learners submitted without a connection before they closed the assessment. */
@Service()
export class LateSubmissions {
  private readonly common = inject(CommonService);
  private readonly injector = inject(Injector);
  private sending?: Promise<void>;

  /** Never rejects: what is refused waits on. */
  send(): Promise<void> {
    // An open assessment looks after itself.
    if (document.querySelector('#launch_assessment')) return Promise.resolve();
    return (this.sending ??= this.sendEach().finally(() => (this.sending = undefined)));
  }

  private async sendEach(): Promise<void> {
    const providers = [AssessmentSharedDataService, AttemptStore];
    const injector = Injector.create({ parent: this.injector, providers });
    const store = injector.get(AttemptStore);
    const server = injector.get(AssessmentSharedDataService);
    for (const assessmentID of store.submitted())
      try {
        const found = await store.find(assessmentID);
        // Anything else went on, or was handed in, on another device.
        if (found?.submission) await inTime(server.setAssessmentStatus(found.submission));
        store.start(assessmentID);
        store.forget();
        this.common.eventParam('sync VorodeLocal Data');
      } catch (failure) {
        console.error(failure);
      }
  }
}
