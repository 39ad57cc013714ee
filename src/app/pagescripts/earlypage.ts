/** What `earlysignin.ts` draws stands in this element, above the loader. */
export const EARLY_PAGE = 'earlySignIn';

/**
 * The application's sign-in form takes the place of the early one, and goes on with what was typed and pressed there.
 * One template has drawn both, so their parts follow each other in the same order.
 */
export function handOver(form: HTMLFormElement): void {
  const page = document.getElementById(EARLY_PAGE);
  if (!page) return;
  const [early, own] = [page, form].map((place) => [
    ...place.querySelectorAll<HTMLElement>('form :is(input, button, a)'),
  ]);
  const active = document.activeElement;
  early.forEach((before, at) => {
    const now = own[at];
    if (before instanceof HTMLInputElement && now instanceof HTMLInputElement) take(before, now);
    if (before !== active) return;
    now?.focus();
    if (before instanceof HTMLInputElement && now instanceof HTMLInputElement && before.selectionEnd)
      now.setSelectionRange(before.selectionStart, before.selectionEnd);
  });
  const pressed = early.findIndex((one) => one.hasAttribute('data-pressed'));
  leaveEarlyPage();
  document.getElementById('mainloader')?.toggleAttribute('hidden', true);
  own[pressed]?.click();
}

/** For whatever else the application shows first. */
export function leaveEarlyPage(): void {
  document.getElementById(EARLY_PAGE)?.remove();
}

/** What the browser remembers for the learner stays where nothing was typed. */
function take(before: HTMLInputElement, now: HTMLInputElement): void {
  if (before.checked !== now.checked) now.click();
  if (before.type === 'checkbox' || before.type === 'radio' || !before.value) return;
  now.value = before.value;
  now.dispatchEvent(new Event('input'));
}
