import { enAppSession } from '../appsessionobjects/enappsession';

const MINUTE = 60_000;
/** Each course that runs holds this lock, so that other tabs know of it. */
const COURSE = 'course-runs';

/** When the learner's time began. All tabs share it, and so does the next start of the page. */
export interface SessionClock {
  startedAt(): number;
  restart(): void;
  /** Signs out. Without it the page leaves for the address of the sign-out. */
  end?(): void;
}

let validFor = 0;
let clock: SessionClock | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;
let dialog: HTMLDialogElement | undefined;
/** Looks at the clock and does what is due. */
let look: (() => void) | undefined;
let openCourses = 0;
/** Each gives the lock of one course back. */
const closings: (() => void)[] = [];
let courseBeat: ReturnType<typeof setInterval> | undefined;

/**
 * Warns the learner before the session ends and leads to the sign-out page at its end. Only an answer in the dialog or
 * a running course starts the time again, not what the learner does on the page.
 */
export const SessionTimeoutService = {
  /** All times in milliseconds from the clock's start. Replaces what an earlier session set up. */
  init(
    warnAfter: number,
    endAfter: number,
    sessionLength: number,
    _countdownText: string,
    title: string,
    message: string,
    logoutLabel: string,
    stayLabel: string,
    sessionClock: SessionClock = pageClock(),
  ): void {
    this.cancel();
    validFor = sessionLength;
    if (warnAfter >= endAfter) return;

    const { question, logout, stay } = newQuestion(title, message, logoutLabel, stayLabel);
    // In a session that is shorter than the warning, every answer would bring the next question.
    const warnAt = warnAfter > 0 ? warnAfter : endAfter / 2;
    const age = () => {
      const passed = Date.now() - sessionClock.startedAt();
      // The computer's clock was set right meanwhile.
      if (passed < 0) sessionClock.restart();
      return Math.max(passed, 0);
    };
    clock = sessionClock;
    dialog = question;
    logout.addEventListener('click', (event) => {
      if (!sessionClock.end) return;
      event.preventDefault();
      sessionClock.end();
    });
    const end = async () => {
      const isHeld = await this.isHeld();
      if (dialog !== question) return;
      if (!isHeld) return logout.click();
      // Its tab could not tell while the computer slept.
      sessionClock.restart();
      look?.();
    };
    look = () => {
      clearTimeout(timer);
      if (openCourses) return;
      const isDue = age() >= warnAt;
      if (age() >= endAfter) return void end();
      if (isDue && !question.open) question.showModal();
      if (!isDue && question.open) question.close();
      // Timers stand still while a computer sleeps, but the session grows older.
      timer = setTimeout(look!, Math.min((isDue ? endAfter : warnAt) - age(), MINUTE));
    };
    stay.addEventListener('click', () => question.close());
    question.addEventListener('close', () => {
      if (dialog !== question || age() < warnAt) return; // answered in another tab
      sessionClock.restart();
      look?.();
    });
    document.body.append(question);
    addEventListener('storage', followOtherTabs);
    document.addEventListener('visibilitychange', look);
    look();
  },

  /** Nobody is signed out over a course that runs. Afterwards the time starts anew. */
  hold(isOpen: boolean): void {
    openCourses += isOpen ? 1 : -1;
    if (isOpen) {
      const closed = new Promise<void>((close) => closings.push(close));
      void navigator.locks?.request(COURSE, { mode: 'shared' }, () => closed);
    } else closings.pop()?.();
    clearInterval(courseBeat);
    if (openCourses) courseBeat = setInterval(() => clock?.restart(), MINUTE);
    clock?.restart();
    look?.();
  },

  /** Whether a course or an assessment runs, in whichever tab. */
  async isHeld(): Promise<boolean> {
    const { held } = (await navigator.locks?.query()) ?? {};
    return this.isHeldHere() || !!held?.some(({ name }) => name === COURSE);
  },

  /** Whether one runs in this tab. */
  isHeldHere: () => openCourses > 0,

  /** Settles once no course runs. */
  async released(): Promise<void> {
    while (openCourses) await new Promise((resume) => setTimeout(resume, 1000));
  },

  /** For the sign-out: takes the dialog and its timer away. */
  cancel(): void {
    clearTimeout(timer);
    removeEventListener('storage', followOtherTabs);
    if (look) document.removeEventListener('visibilitychange', look);
    dialog?.remove();
    clock = dialog = look = undefined;
  },

  /** Length of the session in milliseconds. */
  getvalidUpTo(): number {
    return validFor;
  },
};

function newQuestion(title: string, message: string, logoutLabel: string, stayLabel: string) {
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
  const text = element('p', { className: 'soft', textContent: message });
  const foot = element('div', { className: 'dialog__foot' }, logout, stay);
  const content = element('div', { className: 'dialog' }, heading, text, foot);
  const question = element('dialog', { className: 'scrim', id: 'session-timeout-dialog' }, content);
  question.setAttribute('role', 'alertdialog');
  question.setAttribute('aria-labelledby', heading.id);
  return { question, logout, stay };
}

function followOtherTabs({ key }: StorageEvent): void {
  if (key === String(enAppSession.LastLoginDate)) look?.();
}

function pageClock(): SessionClock {
  let start = Date.now();
  return { startedAt: () => start, restart: () => (start = Date.now()) };
}

function element<K extends keyof HTMLElementTagNameMap>(
  name: K,
  properties: Partial<HTMLElementTagNameMap[K]>,
  ...children: readonly Element[]
): HTMLElementTagNameMap[K] {
  const created = Object.assign(document.createElement(name), properties);
  created.append(...children);
  return created;
}
