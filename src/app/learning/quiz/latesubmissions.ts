import { inject, Injector, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ModalService } from '../../appservices/modal';
import { CommonService } from '../../common/common';
import { NEWS } from '../../common/networkwatch';
import { SessionTimeoutService } from '../../pagescripts/sessiontimeout';
import { type Id, sameId } from '../courses/course';
import { LateWork } from '../latework';
import { RefusedResults } from '../offline/refusedresults';
import { AssessmentSharedDataService } from './assessmentshareddata';
import { AttemptStore } from './attemptstore';

/** Hands in what learners submitted without a connection before they closed the assessment. */
@Service()
export class LateSubmissions {
  private readonly common = inject(CommonService);
  private readonly injector = Injector.create({
    parent: inject(Injector),
    providers: [AssessmentSharedDataService, AttemptStore],
  });
  private readonly modal = inject(ModalService);
  private readonly refused = inject(RefusedResults);
  private readonly server = this.injector.get(AssessmentSharedDataService);
  private readonly store = this.injector.get(AttemptStore);
  private readonly translate = inject(TranslateService);
  private readonly told = new Set<string>();

  constructor() {
    inject(LateWork).add(() => this.send());
  }

  /** Whether the learner has handed the assessment in here, and the server does not have it yet. */
  isWaiting(assessmentID: Id): boolean {
    return [...this.store.submitted().values()].some((id) => sameId(id, assessmentID));
  }

  private async send(): Promise<boolean> {
    const { server, store } = this;
    // An open assessment looks after itself, and may stand in another tab.
    if (await SessionTimeoutService.isHeld()) return !!store.submitted().size;
    for (const [place, assessmentID] of store.submitted()) {
      // While the server answers, she may begin a new attempt, or somebody else may sign in.
      const isWaiting = () => store.submitted().has(place);
      try {
        const found = await store.find(assessmentID, place);
        if (!isWaiting()) continue;
        // It would end the attempt that runs.
        if (found && !found.submission) {
          this.tell(place, found.quiz.name);
          continue;
        }
        if (found?.submission) {
          const sending = firstValueFrom(server.setAssessmentStatus(found.submission));
          await this.refused.follow(found.quiz.name ?? String(assessmentID), sending);
        }
        if (!isWaiting()) continue;
        store.forget(place);
        this.common.eventParam(NEWS);
      } catch (failure) {
        console.error(failure);
      }
    }
    return !!store.submitted().size;
  }

  private tell(place: string, name?: string): void {
    if (this.told.has(place)) return;
    this.told.add(place);
    this.modal.error(this.translate.instant('SUBMISSIONWAITS', { name }) as string);
  }
}
