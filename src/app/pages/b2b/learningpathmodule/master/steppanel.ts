import { Component, type ElementRef, inject, output, signal, viewChild } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppBaseComponent } from '../../../../appbase';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { downloadUrl } from '../../../../common/addresses';
import { enAppSession } from '../../../../appsessionobjects/enappsession';
import type { Id } from '../../../../learning/courses/course';
import { FeedbackFormComponent } from '../../../../learning/feedback/feedbackform';
import { OpenDocument } from '../../../../learning/opendocument';
import type { LPReferenceDocument } from '../../../../learning/path/learningpath';
import { LearningPathService } from '../../../../learning/path/learningpathservice';
import { ItemStars } from '../../../../learning/stars/itemstars';
import { DialogHead } from '../../../../shared/dialoghead';
import { PathActivity } from '../pathactivity';
import type { PathNode, ReadPath } from './pathtree';
import { StepDocuments } from './stepdocuments';
import { documentsOf, nameOf, ratingTypeOf, splitRatings } from './stepview';

/** What the viewer of the screen shows. */
export interface ShownFile {
  readonly name: string;
  readonly address: string;
}

interface Shown {
  readonly kind: 'about' | 'documents' | 'elsewhere' | 'feedback' | 'rating';
  readonly path: ReadPath;
  /** None when it is about the path as a whole. */
  readonly node?: PathNode;
}

/** How the activity log calls it. */
const OPENED: Readonly<Record<Shown['kind'], string>> = {
  about: 'Show Description',
  documents: 'Open reference document',
  elsewhere: 'show Learning path',
  feedback: 'Load feedback form',
  rating: 'Give rating',
};
const CLOSED: Readonly<Partial<Record<Shown['kind'], string>>> = {
  about: 'Close Description',
  feedback: 'Hide feedback list',
};

/** What there is to read, to say and to give about a step, above the screen. */
@Component({
  selector: 'app-steppanel',
  imports: [DialogHead, FeedbackFormComponent, ItemStars, MultilingualModule],
  templateUrl: './steppanel.html',
  host: { style: 'display: contents' },
})
export class StepPanel extends AppBaseComponent {
  private readonly translate = inject(TranslateService);
  private readonly opener = inject(OpenDocument);
  private readonly documents = inject(StepDocuments);
  private readonly activity = inject(PathActivity);
  private readonly _learningPathService = inject(LearningPathService);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');
  /** The learner has closed it. */
  readonly closed = output<Shown>();
  readonly fileChosen = output<ShownFile>();

  protected readonly shown = signal<Shown | undefined>(undefined);
  /** What an archive holds that was opened last, below the app's own folder. */
  protected readonly unzipContents = signal<readonly string[]>([]);
  /** A document is on its way to the phone. */
  protected readonly isLoading = signal(false);
  protected readonly documentsOf = documentsOf;
  protected readonly nameOf = nameOf;
  protected readonly ratingTypeOf = ratingTypeOf;
  protected readonly splitRatings = splitRatings;

  open(shown: Shown): void {
    this.activity.record(OPENED[shown.kind]);
    this.unzipContents.set([]);
    this.shown.set(shown);
    this.dialog().nativeElement.showModal();
  }

  protected close(): void {
    const shown = this.shown();
    this.shown.set(undefined);
    if (!shown) return;
    const closed = CLOSED[shown.kind];
    if (closed) this.activity.record(closed);
    this.closed.emit(shown);
  }

  protected feedbackType(node?: PathNode): string {
    const type = node?.step.Step ?? 'LEARNINGPATH';
    return { VORODEING: 'VORODE', TMS: 'TRAINING' }[type] ?? type;
  }

  protected async openRefDocLink(
    { DocumentID, DocumentUrl }: LPReferenceDocument,
    { pathId, step }: PathNode,
  ): Promise<void> {
    const { _commonService, domainId } = this._base;
    const home = this._base.session(enAppSession.domainUrl);
    const address = DocumentUrl.includes('://')
      ? DocumentUrl
      : _commonService.getProcessedUrl(home, DocumentUrl);
    const id = Number(DocumentID);
    if (!id) {
      this.opener.ofServer(address, this.show(address));
      return;
    }
    const isNew = _commonService.isMobile()
      ? await this.openCopy(address, id)
      : this.opener.ofServer(downloadUrl(address), this.show(address));
    if (!isNew) return;
    this._learningPathService.updateDownloadCount(domainId, pathId, step.ModuleID, id, address).subscribe({
      error: (error: unknown) =>
        this._base._globalErrorHandler.logError(
          error,
          'LearningpathModule',
          'MasterDetailsComponent',
          'openRefDoc',
          location.href,
        ),
    });
  }

  /** The viewer has the name of the file above it. */
  private readonly show = (path: string) => (address: string) =>
    this.fileChosen.emit({ name: nameOf(path), address });

  /** A phone shows its own copy, also off line. Says whether it has just been loaded. */
  private async openCopy(address: string, id: Id): Promise<boolean> {
    if (this.isLoading()) return false;
    this.isLoading.set(true);
    const shown = this.shown();
    try {
      const copy = await this.documents.take(address, id);
      if (this.shown() !== shown) return !!copy?.isNew; // closed meanwhile
      if (!copy) this.say('Please_check_internet_connectivity');
      else if (copy.isArchive) this.unzipContents.set(copy.paths);
      else await this.openFile(copy.paths[0]);
      return !!copy?.isNew;
    } catch {
      this.say('DOWNLOADFAILED');
      return false;
    } finally {
      this.isLoading.set(false);
    }
  }

  protected async openFile(path: string): Promise<void> {
    this.activity.record('Open offline reference document');
    await this.opener.ofPhone(path, this.show(path));
  }

  private say(key: string): void {
    this._base._modalService.error(this.translate.instant(key));
  }
}
