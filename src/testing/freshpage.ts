/** A crowded machine is slow, not wrong. */
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });
const { waitFor } = vi;
vi.waitFor = (check, options = { timeout: 10_000 }) => waitFor(check, options);

/** Nothing is drawn here, so there is nothing to wait for: late work ends with the test that began it. */
globalThis.requestIdleCallback = (work) => {
  queueMicrotask(() => work({ didTimeout: false, timeRemaining: () => 0 }));
  return 0;
};

/** The page of these tests has dialogs that neither open nor close. */
Object.assign(HTMLDialogElement.prototype, {
  showModal(this: HTMLDialogElement) {
    this.open = true;
  },
  close(this: HTMLDialogElement) {
    this.open = false;
    this.dispatchEvent(new Event('close'));
  },
});

const timers = new Set<ReturnType<typeof setTimeout>>();
const { setTimeout: later, setInterval: often } = globalThis;
const noted = (start: typeof later | typeof often) =>
  Object.assign((...work: Parameters<typeof later>) => {
    const timer = start(...work);
    timers.add(timer);
    return timer;
  }, start);
Object.assign(globalThis, { setTimeout: noted(later), setInterval: noted(often) });
// The next file notes its own.
afterAll(() => {
  Object.assign(globalThis, { setTimeout: later, setInterval: often });
  vi.waitFor = waitFor;
});

beforeEach(() => {
  const { calls } = vi.spyOn(globalThis, 'addEventListener').mock;
  return () => calls.forEach((listener) => removeEventListener(...listener));
});

/**
 * All files share one page, as they share one process: no test may find what another left there, and no timer or listener
 * may outlive its test, or it finds the next one's page, or none.
 */
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  timers.forEach(clearTimeout);
  timers.clear();
  history.replaceState(null, '', '/');
  localStorage.clear();
  sessionStorage.clear();
  document.documentElement.replaceWith(document.implementation.createHTMLDocument().documentElement);
});
