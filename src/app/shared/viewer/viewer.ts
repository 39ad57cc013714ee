import {
  Component,
  computed,
  effect,
  ElementRef,
  input,
  output,
  signal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '../../icon';
import { DialogHead } from '../dialoghead';
import { SafePipe } from '../pipes';
import { mediaKindOf } from './mediakind';
import { showPdf } from './pdfpages';

const SIZES = [1, 1.5, 2, 3, 4];

/**
 * Shows a PDF, a picture, a film or a sound above the screen. It is open while it has an address; what lies there is
 * told by the ending. What it holds stands beside its buttons.
 *
 *     <app-viewer name="manual" [heading]="file()?.name ?? ''" [src]="file()?.address ?? ''" (closed)="file.set(undefined)" />
 */
@Component({
  selector: 'app-viewer',
  imports: [DialogHead, Icon, SafePipe, TranslatePipe],
  templateUrl: './viewer.html',
  styleUrl: './viewer.css',
  // The pages of a PDF are no part of the template.
  encapsulation: ViewEncapsulation.None,
  host: { style: 'display: contents' },
})
export class Viewer {
  readonly src = input.required<string>();
  readonly heading = input.required<string>();
  /** The element id of the dialog. */
  readonly name = input.required<string>();
  /** The learner has closed it. */
  readonly closed = output();

  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');
  private readonly pages = viewChild<ElementRef<HTMLElement>>('pages');
  protected readonly kind = computed(() => this.src() && mediaKindOf(this.src()));
  protected readonly state = signal<'loading' | 'shown' | 'failed'>('loading');
  /** Place in the list of sizes. */
  protected readonly size = signal(0);
  protected readonly zoom = computed(() => SIZES[this.size()]);
  protected readonly largest = SIZES.length - 1;

  constructor() {
    effect(() => {
      const isOpen = !!this.src();
      const dialog = this.dialog().nativeElement;
      this.state.set('loading');
      this.size.set(0);
      if (isOpen && !dialog.open) dialog.showModal();
      if (!isOpen && dialog.open) dialog.close();
    });
    effect((onCleanup) => {
      const place = this.pages()?.nativeElement;
      const address = this.src();
      if (!place || !address) return;
      const stop = new AbortController();
      onCleanup(() => stop.abort());
      showPdf(address, place, stop.signal).then(
        () => this.state.set('shown'),
        () => stop.signal.aborted || this.state.set('failed'),
      );
    });
  }
}
