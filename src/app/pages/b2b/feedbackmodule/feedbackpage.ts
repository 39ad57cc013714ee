import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { AppBaseComponent } from '../../../appbase';
import { PageCodes } from '../../../appservices/logging/pagecodes';
import { MultilingualModule } from '../../../appservices/multilingual';
import { addressOfScreen, openScreen } from '../../../appservices/openscreen';
import { kept } from '../../../appsessionobjects/kept';
import { sameId } from '../../../learning/courses/course';
import { FeedbackFormComponent } from '../../../learning/feedback/feedbackform';

const KINDS = {
  VORODE: 'COURSEFEEDBACK',
  LEARNINGPATH: 'LPFEEDBACK',
  TRAINING: 'TRAININGFEEDBACK',
} as const;

/** A feedback form as a page of its own. What it is about is told by the page that led here. */
@Component({
  selector: 'app-feedbackpage',
  imports: [FeedbackFormComponent, MultilingualModule],
  template: `
    <h1>{{ title | translate }}</h1>
    <div class="sheet stack">
      @if (formID && (ffId || mffId)) {
        <app-feedbackform
          isFeedbackMandatory="1"
          [id]="formID"
          [feedbackFromID]="ffId"
          [managerFeedBackID]="mffId"
          [moduleType]="moduleType"
        />
      } @else {
        <p role="alert">{{ 'TOKENNOTFOUND' | translate }}</p>
      }
      <button class="btn btn--quiet" type="button" (click)="back()">{{ 'BACK' | translate }}</button>
    </div>
  `,
  styles: `
    .sheet {
      max-inline-size: 720px;
      margin-block-start: var(--space-4);
    }
    .sheet > .btn {
      justify-self: start;
    }
    h1 {
      margin-block-start: var(--space-2);
    }
  `,
})
export class FeedbackPage extends AppBaseComponent {
  private readonly route = inject(ActivatedRoute);
  protected readonly formID = this.idInAddress('formID');
  protected readonly ffId = this.idInAddress('ffId');
  protected readonly mffId = this.idInAddress('mffId');
  protected readonly moduleType = kindOf(this.pageBefore(), this.formID);
  protected readonly title = KINDS[this.moduleType];

  constructor() {
    super();
    openScreen({
      page: PageCodes.PG_B2B_USER_FEEDBACKFORM,
      log: ['FEEDBACKFORM', 'FEEDBACK', 'GETDATA', 'FEEDBACKFORMDATA'],
      trail: () => [
        {
          label: this.title,
          title: 'FEEDBACK',
          module: 'feedback',
          address: addressOfScreen(this.route),
          isRoot: true, // the module has no page above this one
        },
      ],
    });
  }

  protected back(): void {
    const { _encryptedStorage, _navigation } = this._base;
    this._base.log('BACK', 'FEEDBACK', 'BACK', 'SUCCESS', '', 'SUCCESS');
    const path = kept.get('launchedFromLP');
    if (this.moduleType === 'VORODE') void _navigation.navigate(['vorode']);
    else if (this.moduleType === 'LEARNINGPATH' && path) {
      const screen = kept.get('LPType') || 'details';
      void _navigation.navigate(['learningpath', screen, _encryptedStorage.encrypt(path)]);
    } else void _navigation.navigate(['/index']);
  }

  /** Depending on what was loaded, the page is made before or after its own address counts as the current one. */
  private pageBefore(): string | undefined {
    const { currentUrl, previousUrl } = this._base._navigation;
    return [currentUrl, previousUrl].find((url) => url && !url.includes('/feedbackform/'));
  }

  private idInAddress(name: string): number {
    const token = this.route.snapshot.paramMap.get(name) ?? '';
    return Number(this._base._encryptedStorage.decrypt(token)) || 0;
  }
}

/** Who opens a form without a page before it comes from a mail about a course, or has loaded the page anew. */
function kindOf(previous: string | undefined, id: number): keyof typeof KINDS {
  if (!previous && sameId(kept.get('launchedFromLP') ?? '', id)) return 'LEARNINGPATH';
  if (!previous || previous.includes('vorode')) return 'VORODE';
  return previous.includes('learningpath') ? 'LEARNINGPATH' : 'TRAINING';
}
