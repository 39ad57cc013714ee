/** The longest delay that a browser's timer can hold; a longer one would run out at once. */
const LONGEST = 2 ** 31 - 1;
const MINUTE = 60_000;

let validFor = 0;
let timer: ReturnType<typeof setTimeout> | undefined;
let dialog: HTMLDialogElement | undefined;
let isHeld = false;
/** A sign-out ends the session in every tab, so an answer or a course in one of them counts for all. */
let tabs: BroadcastChannel | undefined;
let courseBeat: ReturnType<typeof setInterval> | undefined;
/** Starts the learner's time from its beginning. */
let startTime: (() => void) | undefined;

/**
 * Warns the learner before the session ends and leads to the sign-out page at its end. Only an answer
 * in the dialog starts the time again, not what the learner does on the page.
 */
export const SessionTimeoutService = {
  /** All times in milliseconds from now. Replaces what an earlier session set up. */
  init(
    warnAfter: number,
    endAfter: number,
    sessionLength: number,
    _countdownText: string,
    title: string,
    message: string,
    logoutLabel: string,
    stayLabel: string,
  ): void {
    this.cancel();
    validFor = sessionLength;
    if (warnAfter >= endAfter) return;

    const question = element('dialog', { className: 'scrim', id: 'session-timeout-dialog' });
    const logout = element('a', {
      className: 'btn',
      id: 'session-timeout-dialog-logout',
      href: 'logout',
      textContent: logoutLabel,
    });
    const stay = element('button', {
      className: 'btn btn--main',
      id: 'session-timeout-dialog-keepalive',
      type: 'button',
      textContent: stayLabel,
      autofocus: true,
    });
    const heading = element('h2', { id: 'session-timeout-dialog-title', textContent: title });
    const foot = element('div', { className: 'dialog__foot' }, logout, stay);
    const text = element('p', { className: 'soft', textContent: message });
    question.append(element('div', { className: 'dialog' }, heading, text, foot));
    question.setAttribute('role', 'alertdialog');
    question.setAttribute('aria-labelledby', heading.id);

    const wait = () => {
      clearTimeout(timer);
      if (isHeld) return;
      timer = setTimeout(
        () => {
          question.showModal();
          timer = setTimeout(() => logout.click(), Math.min(endAfter - warnAfter, LONGEST));
        },
        Math.min(warnAfter, LONGEST),
      );
    };
    stay.addEventListener('click', () => question.close());
    question.addEventListener('close', () => {
      if (dialog !== question) return;
      wait();
      tabs?.postMessage('stay');
    });
    tabs = new BroadcastChannel('session-time');
    tabs.onmessage = () => (question.open ? question.close() : wait());
    document.body.append(question);
    dialog = question;
    startTime = wait;
    wait();
  },

  /** Nobody is signed out over a course that runs. Afterwards the time starts anew. */
  hold(isOpen: boolean): void {
    isHeld = isOpen;
    clearInterval(courseBeat);
    if (isOpen) courseBeat = setInterval(() => tabs?.postMessage('stay'), MINUTE);
    startTime?.();
  },

  /** For the sign-out: takes the dialog and its timer away. */
  cancel(): void {
    clearTimeout(timer);
    tabs?.close();
    tabs = undefined;
    dialog?.remove();
    dialog = undefined;
    startTime = undefined;
  },

  /** Length of the session in milliseconds. */
  getvalidUpTo(): number {
    return validFor;
  },
};

function element<K extends keyof HTMLElementTagNameMap>(
  name: K,
  properties: Partial<HTMLElementTagNameMap[K]>,
  ...children: readonly Element[]
): HTMLElementTagNameMap[K] {
  const created = Object.assign(document.createElement(name), properties);
  created.append(...children);
  return created;
}
