import {
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { map } from 'rxjs';
import { AppBaseComponent } from '../../../appbase';
import { EventCodes } from '../../../appservices/logging/eventcodes';
import { PageCodes } from '../../../appservices/logging/pagecodes';
import { MultilingualModule } from '../../../appservices/multilingual';
import { openScreen } from '../../../appservices/openscreen';
import { Icon } from '../../../icon';
import { sameId } from '../../../learning/courses/course';
import { type DownloadEntry, DownloadQueue, type Running } from '../../../learning/offline/downloadqueue';
import { type ListMessage, ListPage } from '../../../shared/listpage/listpage';
import { fileKind, fileSize } from './fileview';

const REPORTED_AS = PageCodes.PG_EHK_SHARED_MANAGEDOWNLOAD_MANAGEDOWNLOAD;

/** What the learner has on the phone. It can be deleted there. */
@Component({
  selector: 'app-managedownload',
  imports: [Icon, ListPage, MultilingualModule],
  templateUrl: './managedownload.html',
  host: { style: 'display: contents' },
})
export class ManageDownloadComponent extends AppBaseComponent {
  private readonly downloads = inject(DownloadQueue);
  private readonly translate = inject(TranslateService);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');
  private readonly language = toSignal(this.translate.onLangChange.pipe(map(({ lang }) => lang)), {
    initialValue: this.translate.getCurrentLang() ?? 'en',
  });
  private readonly data = signal<readonly DownloadEntry[] | undefined>(undefined);
  /** The learner is asked about this one. */
  protected readonly chosen = signal<DownloadEntry | undefined>(undefined);

  protected readonly rows = computed(() =>
    (this.data() ?? []).map((entry) => {
      const isOf = ({ item, module }: Running) => module === entry.Module && sameId(item.id, entry.courseid);
      const running = this.downloads.running().find(isOf);
      return { entry, running, kind: fileKind(entry), size: fileSize(entry.size, this.language()) };
    }),
  );
  protected readonly state = computed(() => {
    if (!this.data()) return 'loading';
    return this.rows().length ? 'ready' : 'empty';
  });
  protected readonly nothing: ListMessage = { heading: 'NODOWNLOADS', text: 'DOWNLOADSAPPEARHERE' };

  constructor() {
    super();
    openScreen({
      page: PageCodes.PG_B2B_USER_MANAGEDWNLOAD,
      log: ['DOWNLOADS', 'DOWNLOADS', 'NAVIGATEBUTTONCLICKED', 'USERCLICKEDNAVIGATE'],
      trail: () => [
        { label: 'DOWNLOADS', address: '/download', title: 'DOWNLOADS', module: 'download', isRoot: true },
      ],
    });
    const count = computed(() => this.downloads.running().length);
    effect(() => {
      count();
      untracked(() => void this.filter());
    });
  }

  protected async filter(): Promise<void> {
    const entries = await this.downloads.entries();
    this.data.set(entries);
    this.report(EventCodes.EHK_SHARED_MANAGEDOWNLOAD_MANAGEDOWNLOAD_FILTER, entries);
  }

  protected ask(entry: DownloadEntry): void {
    this.chosen.set(entry);
    this.dialog().nativeElement.showModal();
  }

  protected async deleteFile(): Promise<void> {
    const entry = this.chosen();
    this.dialog().nativeElement.close();
    if (!entry) return;
    const { courseid, FileName, FolderName, Module } = entry;
    this._base._loggingService.SendActivityData(
      REPORTED_AS,
      `${courseid} ${FolderName} ${FileName} ${Module}deleteFile`,
      'EHK__SHARED',
      'filters',
      ' MANAGEDOWNLOAD page',
      'Navigate to list page',
    );
    try {
      await this.downloads.delete(entry);
      this.report(EventCodes.EHK_SHARED_MANAGEDOWNLOAD_MANAGEDOWNLOAD_DELETEFILE, entry);
    } catch (failure) {
      console.error(failure);
      this.report(EventCodes.EHK_SHARED_MANAGEDOWNLOAD_MANAGEDOWNLOAD_DELETEFILE, entry, 'Failed');
      this._base._modalService.error(this.translate.instant('DOWNLOADNOTDELETED'));
    }
    await this.filter();
  }

  private report(event: EventCodes, response: unknown, outcome = 'Success'): void {
    this._base._loggingService.triggerEvent(
      REPORTED_AS,
      event,
      outcome,
      '',
      'MANAGEDOWNLOAD',
      '',
      false,
      response,
    );
  }
}
