import { Component, effect, ElementRef, input, output, signal, viewChild } from '@angular/core';
import type { PDFDocumentLoadingTask, PDFDocumentProxy } from 'pdfjs-dist';
import { MultilingualModule } from '../../../appservices/multilingual';
import { Icon } from '../../../icon';

/** Shows a PDF above the screen, also where the browser itself cannot. It is open while it has an address. */
@Component({
  selector: 'app-pdfdialog',
  imports: [Icon, MultilingualModule],
  templateUrl: './pdfdialog.html',
  styleUrl: './pdfdialog.css',
  host: { style: 'display: contents' },
})
export class PdfDialog {
  readonly src = input.required<string>();
  readonly heading = input.required<string>();
  /** The element id of the dialog. */
  readonly name = input.required<string>();
  /** The learner has closed it. */
  readonly closed = output();

  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');
  private readonly pages = viewChild.required<ElementRef<HTMLElement>>('pages');
  protected readonly state = signal<'loading' | 'shown' | 'failed'>('loading');

  constructor() {
    effect((onCleanup) => {
      const address = this.src();
      const dialog = this.dialog().nativeElement;
      if (!address) {
        if (dialog.open) dialog.close();
        return;
      }
      this.state.set('loading');
      if (!dialog.open) dialog.showModal();
      const stop = new AbortController();
      onCleanup(() => stop.abort());
      this.draw(address, stop.signal).catch(() => {
        if (!stop.signal.aborted) this.state.set('failed');
      });
    });
  }

  private async draw(address: string, stop: AbortSignal): Promise<void> {
    const place = this.pages().nativeElement;
    place.replaceChildren();
    const pdf = await import('pdfjs-dist');
    pdf.GlobalWorkerOptions.workerSrc = new URL('assets/pdf/pdf.worker.min.mjs', document.baseURI).href;
    if (stop.aborted) return;
    const task: PDFDocumentLoadingTask = pdf.getDocument({ url: address });
    stop.addEventListener('abort', () => void task.destroy());
    const file: PDFDocumentProxy = await task.promise;
    for (let number = 1; number <= file.numPages && !stop.aborted; number++) {
      const page = await file.getPage(number);
      const width = place.clientWidth * devicePixelRatio;
      const viewport = page.getViewport({ scale: width / page.getViewport({ scale: 1 }).width });
      const canvas = document.createElement('canvas');
      canvas.width = viewport.width;
      canvas.height = viewport.height;
      canvas.style.inlineSize = '100%';
      await page.render({ canvas, viewport }).promise;
      if (stop.aborted) return;
      place.append(canvas);
      this.state.set('shown');
    }
  }
}
