import { Component, computed, inject, input, linkedSignal, resource } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppBaseComponent } from '../../../../appbase';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { type Id, rowsOf } from '../../../../learning/courses/course';
import { AssessmentSharedDataService } from '../../../../learning/quiz/assessmentshareddata';
import { ShownNumber } from '../../../../learning/shownnumber';
import { attemptOf, type AttemptRow } from '../model/assessview';
import { Chip } from '../../../../shared/chip';

/** The learner's attempts at an assessment, on request. */
@Component({
  selector: 'app-attempthistory',
  imports: [Chip, MultilingualModule, ShownNumber],
  templateUrl: './attempthistory.html',
  host: { class: 'sheet stack' },
})
export class AttemptHistory extends AppBaseComponent {
  readonly assessmentId = input.required<Id>();
  readonly language = input.required<string>();

  private readonly service = inject(AssessmentSharedDataService);
  protected readonly isShown = linkedSignal({ source: this.assessmentId, computation: () => false });
  protected readonly history = resource({
    params: () => (this.isShown() ? this.assessmentId() : undefined),
    loader: ({ params }) =>
      firstValueFrom(this.service.getAssessmentAttemptHistory(this._base.domainId, params)),
  });
  protected readonly attempts = computed(() =>
    this.history.hasValue()
      ? rowsOf<AttemptRow>(this.history.value()).map((row) => attemptOf(row, this.language()))
      : [],
  );
}
