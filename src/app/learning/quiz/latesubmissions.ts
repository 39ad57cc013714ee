import { inject, Injector, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { inTime } from '../../api/intime';
import { ModalService } from '../../appservices/modal';
import { CommonService } from '../../common/common';
import { LateWork } from '../latework';
import { AssessmentSharedDataService } from './assessmentshareddata';
import { AttemptStore } from './attemptstore';

/** Hands in what learners submitted without a connection before they closed the assessment. */
@Service()
export class LateSubmissions {
  private readonly common = inject(CommonService);
  private readonly injector = inject(Injector);
  private readonly modal = inject(ModalService);
  private readonly translate = inject(TranslateService);

  constructor() {
    inject(LateWork).add(() => this.send());
  }

  private async send(): Promise<boolean> {
    // An open assessment looks after itself.
    if (document.querySelector('#launch_assessment')) return false;
    const providers = [AssessmentSharedDataService, AttemptStore];
    const injector = Injector.create({ parent: this.injector, providers });
    const store = injector.get(AttemptStore);
    const server = injector.get(AssessmentSharedDataService);
    for (const assessmentID of store.submitted()) {
      // While the server answers, she may begin a new attempt, or somebody else may sign in.
      const isWaiting = () => store.submitted().includes(assessmentID);
      try {
        const found = await store.find(assessmentID);
        if (!isWaiting()) continue;
        if (found?.submission) await inTime(server.setAssessmentStatus(found.submission));
        if (!isWaiting()) continue;
        const goesOn = found && !found.submission;
        if (goesOn) this.modal.error(`${found.quiz.name}: ${this.translate.instant('GOESONELSEWHERE')}`);
        store.start(assessmentID, goesOn ? found : undefined);
        if (!goesOn) store.forget();
        this.common.eventParam('sync VorodeLocal Data');
      } catch (failure) {
        console.error(failure);
      }
    }
    return !!store.submitted().length;
  }
}
