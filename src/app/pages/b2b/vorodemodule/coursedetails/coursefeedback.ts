import { Component, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppBaseComponent } from '../../../../appbase';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { Icon } from '../../../../icon';
import type { VorodeCourse } from '../../../../learning/courses/course';
import { screenPaths } from '../../../../learning/modules';

/** The way to the course's feedback form, where it has one. */
@Component({
  selector: 'app-coursefeedback',
  imports: [Icon, MultilingualModule],
  template: `
    @if (isWanted && course().FF_ID) {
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
  protected readonly isWanted =
    screenPaths().has('feedback') &&
    this._base._appSessionObject
      .domainSetting('chkFeedBack')
      .some(({ SwitchValue }) => SwitchValue.trim().toUpperCase() === 'VORODE');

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
