import type { PDFDocumentProxy, PDFPageProxy } from 'pdfjs-dist';
import { fromOwnHost } from '../../../wire/ownhost';

/** The build for browsers that are older than the program itself. Its worker (`angular.json`) must be of the same. */
const loadPdf = () => import('pdfjs-dist/legacy/build/pdf.mjs');
type Pdf = Awaited<ReturnType<typeof loadPdf>>;

/** Phones leave larger pictures empty. */
const MOST_PIXELS = 12_000_000;

/**
 * Shows the pages of a PDF in an element that scrolls. Each is drawn when it comes into view, at the size that it has
 * there by its styles, and again when that changes. Above the picture lies its text, to be read out and copied.
 */
export async function showPdf(address: string, place: HTMLElement, stop: AbortSignal): Promise<void> {
  place.replaceChildren();
  const pdf = await loadPdf();
  const file = await open(pdf, address, stop);
  stop.addEventListener('abort', () => pdf.TextLayer.cleanup());
  // The others mostly have its size. One that differs takes its own when it is drawn.
  const { height, width } = (await file.getPage(1)).getViewport({ scale: 1 });
  const pages: readonly HTMLElement[] = Array.from({ length: file.numPages }, () => {
    const element = document.createElement('div');
    element.style.aspectRatio = `${width} / ${height}`;
    return element;
  });
  /** The width in which a page was drawn last. */
  const drawn = new Map<Element, number>();

  const follow = async (dest: PdfLink['dest']) => pages[await pageOf(file, dest)]?.scrollIntoView();
  const draw = async (element: HTMLElement) => {
    const page = await file.getPage(pages.indexOf(element) + 1);
    const size = page.getViewport({ scale: 1 });
    element.style.aspectRatio = `${size.width} / ${size.height}`;
    const width = element.clientWidth;
    if (!width || drawn.get(element) === width) return;
    drawn.set(element, width);
    element.style.setProperty('--total-scale-factor', String(width / size.width));
    const picture = await pictureOf(page, width);
    if (drawn.get(element) !== width) return;
    element.querySelector('canvas')?.remove();
    element.prepend(picture);
    // Nobody waits for a font: the page is drawn anew once it is there.
    if (document.fonts.status === 'loading')
      void document.fonts.ready
        .then(async () => {
          if (drawn.delete(element)) await draw(element);
        })
        .catch(() => undefined);
    if (element.childElementCount > 1) return;
    const container = Object.assign(document.createElement('div'), { className: 'textLayer' });
    element.append(container);
    const textContentSource = page.streamTextContent();
    await new pdf.TextLayer({ textContentSource, container, viewport: size }).render();
    container.append(...(await linksOf(page, (dest) => void follow(dest))));
  };
  const hide = (element: HTMLElement) => {
    drawn.delete(element);
    element.querySelector('canvas')?.remove();
  };
  place.replaceChildren(...pages);
  await followView(place, pages, draw, hide, stop);
}

async function open(pdf: Pdf, address: string, stop: AbortSignal): Promise<PDFDocumentProxy> {
  const assets = new URL('assets/pdf/', document.baseURI).href;
  pdf.GlobalWorkerOptions.workerSrc = `${assets}pdf.worker.min.mjs`;
  await (lent ??= lendFonts(`${assets}fonts/`));
  stop.throwIfAborted();
  const task = pdf.getDocument({
    url: fromOwnHost(address, location),
    standardFontDataUrl: `${assets}standard_fonts/`,
    // Scanned pages and East Asian texts stay empty without these.
    wasmUrl: `${assets}wasm/`,
    cMapUrl: `${assets}cmaps/`,
  });
  stop.addEventListener('abort', () => void task.destroy());
  return task.promise;
}

let lent: Promise<void> | undefined;

/**
 * Documents may leave Times and Courier to the device. Android has neither, and its own letters are so wide that they lie
 * on top of each other. There the page gets fonts of the same widths, under all names by which the library draws in
 * those two. Browsers load each when it is first drawn in.
 */
async function lendFonts(folder: string): Promise<void> {
  const times = 'local("Times New Roman"), local("Liberation Serif"), local("Nimbus Roman")';
  if (await new FontFace('Times', times).load().catch(() => undefined)) return;
  const endings = ['', 'PS', 'PSMT', 'PS BoldMT', 'PS ItalicMT', 'PS BoldItalicMT'];
  for (const [font, names] of [
    ['Tinos', ['Times', ...endings.map((ending) => `TimesNewRoman${ending}`)]],
    ['Cousine', ['Courier', 'Courier BoldOblique', ...endings.map((ending) => `CourierNew${ending}`)]],
  ] as const)
    for (const file of ['400Regular', '400Regular_Italic', '700Bold', '700Bold_Italic']) {
      const address = `url(${folder}${font.toLowerCase()}/${file}/${font}_${file}.ttf)`;
      const style = file.endsWith('Italic') ? 'italic' : 'normal';
      for (const name of names)
        document.fonts.add(new FontFace(name, address, { style, weight: file.slice(0, 3) }));
    }
}

/** An address, or a place in the document, under a part of the page. */
interface PdfLink {
  readonly dest?: string | readonly unknown[] | null;
  readonly overlaidText?: string;
  readonly rect: readonly [left: number, bottom: number, right: number, top: number];
  readonly url?: string;
}

/** For the text layer, which lies as the page did before somebody turned it. */
async function linksOf(page: PDFPageProxy, follow: (dest: PdfLink['dest']) => void): Promise<HTMLElement[]> {
  const [pageLeft, pageBottom, pageRight, pageTop] = page.view;
  const across = (length: number) => `${(100 * length) / (pageRight - pageLeft)}%`;
  const down = (length: number) => `${(100 * length) / (pageTop - pageBottom)}%`;
  const links = ((await page.getAnnotations()) as readonly PdfLink[]).filter(({ dest, url }) => url || dest);
  return links.map(({ dest, overlaidText = '', rect: [left, bottom, right, top], url }) => {
    const link = document.createElement('a');
    link.style.inset = `${down(pageTop - top)} ${across(pageRight - right)} ${down(bottom - pageBottom)} ${across(left - pageLeft)}`;
    link.ariaLabel = overlaidText;
    link.href = url ?? '#';
    if (url) Object.assign(link, { target: '_blank', rel: 'noopener' });
    else
      link.addEventListener('click', (event) => {
        event.preventDefault();
        follow(dest);
      });
    return link;
  });
}

/** Some lead nowhere. */
async function pageOf(file: PDFDocumentProxy, dest: PdfLink['dest']): Promise<number> {
  const [page] = (typeof dest === 'string' ? await file.getDestination(dest) : dest) ?? [];
  if (typeof page === 'number') return page;
  return file.getPageIndex(page as Parameters<typeof file.getPageIndex>[0]).catch(() => -1);
}

async function pictureOf(page: PDFPageProxy, shownWidth: number): Promise<HTMLCanvasElement> {
  const { width, height } = page.getViewport({ scale: 1 });
  const most = Math.sqrt(MOST_PIXELS / (width * height));
  const viewport = page.getViewport({ scale: Math.min((shownWidth * devicePixelRatio) / width, most) });
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width: viewport.width, height: viewport.height });
  await page.render({ canvas, viewport }).promise;
  return canvas;
}

/** Draws the pages that are near and hides the others. Settles with the first page that is drawn, or with the end. */
function followView(
  place: HTMLElement,
  pages: readonly HTMLElement[],
  draw: (page: HTMLElement) => Promise<void>,
  hide: (page: HTMLElement) => void,
  stop: AbortSignal,
): Promise<void> {
  return new Promise((shown, failed) => {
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
      // The learner goes on reading at the same place.
      if (width) place.scrollTo((place.scrollLeft * now) / width, (place.scrollTop * now) / width);
      width = now;
      view.disconnect();
      for (const page of pages) view.observe(page);
    });
    stop.addEventListener('abort', () => {
      view.disconnect();
      size.disconnect();
      shown();
    });
    size.observe(pages[0]);
  });
}
