import { Component, DestroyRef, inject, input, signal } from '@angular/core';
import { form, validate } from '@angular/forms/signals';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppBaseComponent } from '../../../../appbase';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { Icon } from '../../../../icon';
import type { Id } from '../../../../learning/courses/course';
import { AssessmentSharedDataService } from '../../../../learning/quiz/assessmentshareddata';
import { draft } from '../../../../shared/draft';
import { mistake, SignalField } from '../../../../shared/field/signalfield';

const SHOWN_MS = 5000;

/** Why the learner let an assessment expire: asked once, and shown from then on. */
@Component({
  selector: 'app-expirycomment',
  imports: [Icon, MultilingualModule, SignalField],
  templateUrl: './expirycomment.html',
  host: { class: 'sheet stack' },
})
export class ExpiryComment extends AppBaseComponent {
  readonly assessmentId = input.required<Id>();
  /** What the learner has said; empty when there is nothing yet. */
  readonly comment = input.required<string>();
  /** Asks the server anew, and says whether it has a comment. */
  readonly isThere = input.required<() => Promise<boolean>>();

  private readonly service = inject(AssessmentSharedDataService);
  private readonly life = inject(DestroyRef);
  private readonly translate = inject(TranslateService);
  protected readonly isJustSent = signal(false);
  protected readonly typed = draft(
    () => `expired ${this.assessmentId()}`,
    () => ({ text: '' }),
  );
  protected readonly answer = form(
    this.typed.text,
    ({ text }) => validate(text, ({ value }) => mistake(value().trim() ? undefined : 'COMMENTREQUIRED')),
    { submission: { action: () => this.typed.send(({ text }) => this.setAssessmentExpiryComments(text)) } },
  );

  /** Says whether the server has taken it. */
  private async setAssessmentExpiryComments(text: string): Promise<boolean> {
    const id = this.assessmentId();
    const request = this.service.setAssessmentExpiryComments(this._base.domainId, id, text);
    const reply = await firstValueFrom(request).catch(() => undefined);
    // Only the answer may have been lost: the server takes no second comment.
    const isTaken = (await this.isThere()()) || !!reply;
    if (!isTaken) this._base._modalService.error(this.translate.instant('COMMENTNOTSENT'));
    else if (!this.life.destroyed) {
      this.isJustSent.set(true);
      setTimeout(() => this.isJustSent.set(false), SHOWN_MS);
    }
    return isTaken;
  }
}
