/** Resolves when the browser has drawn what it was asked to: for work that nobody waits for. */
export const idle = (): Promise<void> =>
  new Promise((done) => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(() => done(), { timeout: 1000 });
    else setTimeout(done, 100);
  });
