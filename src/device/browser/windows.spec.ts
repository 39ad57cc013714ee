/*
 * Checks that of two pages opened under one window name only the later one can steer or close the
 * window.
 */
import { BrowserWindows } from './windows';

it('leaves a window to the page that was opened in it last', async () => {
  const shared = { closed: false, location: { href: '' }, close: () => (shared.closed = true), focus() {} };
  vi.spyOn(window, 'open').mockReturnValue(shared as unknown as Window);
  const windows = new BrowserWindows();
  const [first, second] = [windows.openPage('Course'), windows.openPage('Course')];
  second?.show('/second');
  first?.show('/first');
  first?.close();
  // Settles because the second `openPage` displaced the first; the shared window itself stays
  // open.
  await first?.closed;
  expect(shared).toMatchObject({ closed: false, location: { href: '/second' } });
});
