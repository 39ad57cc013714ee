import type { ViewContainerRef } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ModalService } from '../../appservices/modal';
import { loadPart } from '../../appservices/parts';
import type { Id } from '../courses/course';

interface PlayedQuiz {
  readonly assessmentID: Id;
  readonly courseID?: Id;
  /** The assessment's `type`, where it has one. */
  readonly type?: string;
}

/**
 * Plays an assessment above the screen. Resolves once the learner has closed it, with or without a result: the screen
 * then shows where the learner stands.
 */
export async function playQuiz(place: ViewContainerRef, quiz: PlayedQuiz): Promise<void> {
  const module = await loadPart(() => import('./quizplayer')).catch(() => undefined);
  if (!module) {
    const { injector } = place;
    injector
      .get(ModalService)
      .error(injector.get(TranslateService).instant('Please check your network connection and try again'));
    return;
  }
  // A second click while the player was on its way.
  if (place.length) return;
  const player = place.createComponent(module.AssessmentQuizPlayerComponent);
  const { assessmentID, courseID, type } = quiz;
  Object.assign(player.instance, { assessID: assessmentID, assessmentID, courseID });
  if (type) player.instance.type = type.toLowerCase();
  const closed = new Promise<void>((close) =>
    player.instance.onAssessFormSubmit.subscribe((how) => how === 'finalclose' && close()),
  );
  player.instance.loadAssessmentDataAndInitialize();
  await closed;
  player.destroy();
}
