import {
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  input,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppBaseComponent } from '../../../../appbase';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { Icon } from '../../../../icon';
import { sameId, type VorodeCourse } from '../../../../learning/courses/course';
import { isPackage } from '../../../../learning/launch/courseaddress';
import { DownloadQueue } from '../../../../learning/offline/downloadqueue';
import { OfflinvOrodeingPathService } from '../../../../learning/offline/offlinelearningpath';
import { OfflineVorodeSharedDataService } from '../../../../learning/offline/offlinevorodeshareddata';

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
  /** A download has ended, well or not. */
  readonly downloaded = output();

  private readonly downloads = inject(DownloadQueue);
  private readonly offline = inject(OfflineVorodeSharedDataService);
  private readonly paths = inject(OfflinvOrodeingPathService);
  private readonly translate = inject(TranslateService);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');
  /** The download of this course, whichever screen began it. */
  protected readonly running = computed(() =>
    this.downloads.running().find(({ area, item }) => area === 'VORODE' && sameId(item.id, this.course().id)),
  );
  /** Has just come to the phone. Its new row says so too, once the screen has that. */
  private readonly fetched = signal<VorodeCourse | undefined>(undefined);
  protected readonly isHere = computed(
    () => this.course().IsDownloaded === '1' || this.fetched() === this.course(),
  );

  constructor() {
    super();
    let wasRunning = false;
    effect(() => {
      const isRunning = !!this.running();
      if (wasRunning && !isRunning) this.downloaded.emit();
      wasRunning = isRunning;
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

  protected async downlodCourse(): Promise<void> {
    if (this.isHere() || this.running()) return;
    if (!this._base._commonService.isOnLine()) {
      this.dialog().nativeElement.close();
      this._base._modalService.error(this.translate.instant('Please_check_internet_connectivity'));
      return;
    }
    const join = this.joinFirst();
    if (join && !(await join())) return;
    const course = this.course();
    this._base.log(
      'VORODE',
      'DOWNLOADCOURSEFOROFFLINE',
      'DOWNLOADOFFLINECOURSECLICKED',
      'USERCLICKEDONDOWNLOADOFFLINECOURSE',
      course.name,
    );
    const outcome = await this.offline.downloadFileQueue(course);
    if (outcome !== 'done') return;
    if (sameId(course.id, this.course().id)) this.fetched.set(this.course());
    // A game goes on where she stopped, also off line.
    if (isPackage(course)) await this.paths.initGameData(course.id).catch(() => undefined);
  }
}
