import { Component, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppBaseComponent } from '../../../../appbase';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { Icon } from '../../../../icon';
import { lowerCase, type VorodeCourse } from '../../../../learning/courses/course';
import { isDone, isFeedbackGiven } from '../../../../learning/courses/coursestatus';
import { screenPaths } from '../../../../learning/modules';

/** The way to the course's feedback form, where it has one that the learner can answer and has not answered yet. */
@Component({
  selector: 'app-coursefeedback',
  imports: [Icon, MultilingualModule],
  template: `
    @if (isDue()) {
      <section class="sheet between">
        <div>
          <h2>{{ 'FEEDBACK' | translate }}</h2>
          <p class="small soft">{{ 'TELLUSABOUTCOURSE' | translate }}</p>
        </div>
        <button class="btn" type="button" (click)="loadFeedbackForm()">
          <app-icon name="talk" />{{ 'GIVEFEEDBACK' | translate }}
        </button>
      </section>
    }
  `,
  host: { style: 'display: contents' },
})
export class CourseFeedback extends AppBaseComponent {
  readonly course = input.required<VorodeCourse>();

  private readonly translate = inject(TranslateService);
  private readonly isWanted =
    screenPaths().has('feedback') &&
    this._base._appSessionObject
      .domainSetting('chkFeedBack')
      .some(({ SwitchValue }) => SwitchValue.trim().toUpperCase() === 'VORODE');

  protected readonly isDue = computed(() => {
    const { courseStatus, feedback_Form, FF_ID } = this.course();
    const isOver = isDone(courseStatus) || lowerCase(courseStatus) === 'failed';
    return this.isWanted && !!Number(FF_ID) && isOver && !isFeedbackGiven(feedback_Form);
  });

  protected loadFeedbackForm(): void {
    const { _commonService, _encryptedStorage, _modalService, _navigation } = this._base;
    if (!_commonService.isOnLine()) {
      _modalService.error(this.translate.instant('Please_check_internet_connectivity'));
      return;
    }
    this._base.log(
      'COURSEDETAILS',
      'COURSEDETAILS',
      'NAVIGATEBUTTONCLICKED',
      'USERCLICKEDNAVIGATE',
      'Feedbackform',
    );
    const ids = [this.course().id, this.course().FF_ID ?? 0, 0].map((id) => _encryptedStorage.encrypt(id));
    void _navigation.navigate(['feedback', 'feedbackform', ...ids]);
  }
}
