import { Component, effect, ElementRef, inject, input, model, viewChild } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Platform } from '../../../../../device';
import { AppBaseComponent } from '../../../../appbase';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { Icon } from '../../../../icon';
import type { VorodeCourse } from '../../../../learning/courses/course';
import { OfflineVorodeSharedDataService } from '../../../../learning/offline/offlinevorodeshareddata';
import { packagePlace } from '../../../../learning/offline/packageplace';

/** Keeps the course on the phone, and says how far that is. */
@Component({
  selector: 'app-coursedownload',
  imports: [Icon, MultilingualModule],
  templateUrl: './coursedownload.html',
  host: { style: 'display: contents' },
})
export class CourseDownloadControl extends AppBaseComponent {
  readonly course = input.required<VorodeCourse>();
  readonly isOpen = model(false);
  /** Given when the learner has to join the learning path first. */
  readonly joinFirst = input<() => Promise<boolean>>();

  protected readonly offline = inject(OfflineVorodeSharedDataService);
  private readonly translate = inject(TranslateService);
  private readonly platform = inject(Platform);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');

  constructor() {
    super();
    effect(() => {
      const state = this.course().IsDownloaded;
      if (!['0', '1', 'pending'].includes(state ?? '')) return;
      this.offline.downloadNowHide.set(state === '0');
      this.offline.downloadprogess.set(state === 'pending');
      this.offline.downloadedshow.set(false);
      this.offline.offlineLaunchBtn.set(state === '1');
    });
  }

  protected modalopen(): void {
    this._base._breadCrumbService.isGoback = false;
    this.isOpen.set(true);
    this.dialog().nativeElement.showModal();
    void this.downlodCourse();
  }

  protected modalclose(): void {
    this._base._breadCrumbService.isGoback = true;
    this.isOpen.set(false);
  }

  private async downlodCourse(): Promise<void> {
    const course = this.course();
    if (this.offline.downloadprogess() || ['1', 'pending'].includes(course.IsDownloaded ?? '')) return;
    if (!this._base._commonService.isOnLine()) {
      this.dialog().nativeElement.close();
      this._base._modalService.error(this.translate.instant('Please_check_internet_connectivity'));
      return;
    }
    const join = this.joinFirst();
    if (join && !(await join())) return;
    this._base.log(
      'VORODE',
      'DOWNLOADCOURSEFOROFFLINE',
      'DOWNLOADOFFLINECOURSECLICKED',
      'USERCLICKEDONDOWNLOADOFFLINECOURSE',
      course.name,
    );
    this.offline.downloadprogess.set(true);
    this.offline.downloadNowHide.set(false);
    const { system } = this.platform;
    const place = packagePlace(course.downloadURL ?? '', this._base.domainProtoCol, course.id, system);
    this.offline.downloadFileQueue({ ...place, course });
  }
}
