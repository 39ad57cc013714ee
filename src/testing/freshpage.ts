/** A crowded machine is slow, not wrong. */
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

/** Nothing is drawn here, so there is nothing to wait for: late work ends with the test that began it. */
globalThis.requestIdleCallback = (work) => {
  queueMicrotask(() => work({ didTimeout: false, timeRemaining: () => 0 }));
  return 0;
};

const timers = new Set<ReturnType<typeof setTimeout>>();
const start = globalThis.setTimeout;
globalThis.setTimeout = Object.assign((...work: Parameters<typeof start>) => {
  const timer = start(...work);
  timers.add(timer);
  return timer;
}, start);

/**
 * All tests share one page, as they share one process: none may see where another left it, and no timer may outlive its
 * test, or it finds the next one's page, or none.
 */
afterEach(() => {
  timers.forEach(clearTimeout);
  timers.clear();
  history.replaceState(null, '', '/');
  localStorage.clear();
  sessionStorage.clear();
});
