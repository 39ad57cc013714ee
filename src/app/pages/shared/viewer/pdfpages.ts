import type { PDFDocumentLoadingTask } from 'pdfjs-dist';

/** Phones leave larger pictures empty. */
const MOST_PIXELS = 12_000_000;

/**
 * Shows the pages of a PDF in an element that scrolls. Each is drawn when it comes into view, at the size that it has
 * there by its styles, and again when that changes. Above the picture lies its text, to be read out and copied.
 */
export async function showPdf(address: string, place: HTMLElement, stop: AbortSignal): Promise<void> {
  place.replaceChildren();
  const pdf = await import('pdfjs-dist');
  const assets = new URL('assets/pdf/', document.baseURI).href;
  pdf.GlobalWorkerOptions.workerSrc = `${assets}pdf.worker.min.mjs`;
  stop.throwIfAborted();
  const task: PDFDocumentLoadingTask = pdf.getDocument({
    url: address,
    standardFontDataUrl: `${assets}standard_fonts/`,
    // Those of a device have other widths, and letters would be squeezed.
    useSystemFonts: false,
  });
  stop.addEventListener('abort', () => void task.destroy());
  const file = await task.promise;

  const pages: HTMLElement[] = Array.from({ length: file.numPages }, () => document.createElement('div'));
  /** The width in which a page was drawn last. */
  const drawn = new Map<Element, number>();

  const draw = async (element: HTMLElement) => {
    const page = await file.getPage(pages.indexOf(element) + 1);
    const size = page.getViewport({ scale: 1 });
    element.style.aspectRatio = `${size.width} / ${size.height}`;
    const width = element.clientWidth;
    if (!width || drawn.get(element) === width) return;
    drawn.set(element, width);
    element.style.setProperty('--total-scale-factor', String(width / size.width));
    const most = Math.sqrt(MOST_PIXELS / (size.width * size.height));
    const viewport = page.getViewport({ scale: Math.min((width * devicePixelRatio) / size.width, most) });
    const canvas = Object.assign(document.createElement('canvas'), {
      width: viewport.width,
      height: viewport.height,
    });
    await page.render({ canvas, viewport }).promise;
    if (drawn.get(element) !== width) return;
    element.querySelector('canvas')?.remove();
    element.prepend(canvas);
    if (element.childElementCount > 1) return;
    const container = Object.assign(document.createElement('div'), { className: 'textLayer' });
    element.append(container);
    await new pdf.TextLayer({
      textContentSource: page.streamTextContent(),
      container,
      viewport: size,
    }).render();
  };
  const hide = (element: HTMLElement) => {
    drawn.delete(element);
    element.querySelector('canvas')?.remove();
  };

  await new Promise<void>((shown, failed) => {
    const view = new IntersectionObserver(
      (entries) => {
        for (const { isIntersecting, target } of entries)
          if (isIntersecting) draw(target as HTMLElement).then(shown, failed);
          else hide(target as HTMLElement);
      },
      { root: place, rootMargin: '100%' },
    );
    let width = 0;
    const size = new ResizeObserver(() => {
      const now = pages[0].clientWidth;
      if (!now || now === width) return;
      if (width) place.scrollTo((place.scrollLeft * now) / width, (place.scrollTop * now) / width);
      width = now;
      view.disconnect();
      for (const page of pages) view.observe(page);
    });
    stop.addEventListener('abort', () => {
      view.disconnect();
      size.disconnect();
      pdf.TextLayer.cleanup();
      shown();
    });
    place.replaceChildren(...pages);
    size.observe(pages[0]);
  });
}
