/** Moves the page, in so many milliseconds, until the element's top and the offset are at its upper edge. */
export function scrollPageTo(elementId: string, offset: number, duration: number): void {
  const element = document.getElementById(elementId);
  if (!element) return;
  const start = scrollY;
  const way = element.getBoundingClientRect().top + offset;
  const began = performance.now();
  const step = () => {
    const done = Math.min((performance.now() - began) / duration, 1);
    scrollTo({ top: start + way * done, behavior: 'instant' });
    if (done < 1) requestAnimationFrame(step);
  };
  step();
}
