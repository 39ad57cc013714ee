/*
 * Runs a download through a faked XMLHttpRequest and records which paths reach the file store,
 * which shows whether a web page sent in place of a file is turned away.
 */
import { BrowserDownloads, BrowserFiles } from './files';

it.each([
  ['guide.pdf', '%PDF-1.7', true],
  ['guide.pdf', '\n<!DOCTYPE html><title>Hotel Wi-Fi</title>', false],
  ['guide.html', '<!DOCTYPE html><title>Guide</title>', true],
])('keeps as %s what begins with %j: %s', async (name, content, isKept) => {
  class Transfer {
    readonly status = 200;
    readonly response = new Blob([content]);
    onload?: () => void;
    onloadend?: () => void;
    open() {}
    send() {
      this.onload?.();
      this.onloadend?.();
    }
  }
  vi.stubGlobal('XMLHttpRequest', Transfer);
  const kept: string[] = [];
  // Only the write is replaced. A refused reply rejects before it is reached, so the list stays
  // empty.
  const files = Object.assign(new BrowserFiles(), { write: async (path: string) => void kept.push(path) });
  await new BrowserDownloads(files).download(`http://harbour.example/${name}`, name).catch(() => undefined);
  vi.unstubAllGlobals();
  expect(kept).toEqual(isKept ? [name] : []);
});
