/* Fits the layer with the loader to the window. The frame itself adapts by its styles. */

/** Shrinks an element to the window, by one factor for both axes when it is to keep its proportions. */
function fillDiv(element: HTMLElement, proportional: boolean): void {
  const { clientWidth, clientHeight } = element;
  const across = Math.min(innerWidth / clientWidth, 1);
  const down = Math.min(innerHeight / clientHeight, 1);
  const both = Math.min(across, down);
  const [x, y] = proportional ? [both, both] : [across, down];
  setStyle(element, {
    transform: `scale(${x}, ${y})`,
    left: `${Math.round((innerWidth - clientWidth * x) / 2)}px`,
  });
  setStyle('.scalingMyWrapper', { width: `${innerWidth}px`, height: `${innerHeight}px` });
}

function initialize(): void {
  all('.scalingWrapper').forEach((layer) => fillDiv(layer, true));
}

// Some phones report the new size only a moment after they were turned.
window.addEventListener('orientationchange', () => setTimeout(initialize, 500));
