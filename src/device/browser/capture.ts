/**
 * A picture of the visible page: the browser draws a copy of the document inside a vector picture.
 * Pictures from elsewhere stay empty in it, since such a copy may load nothing.
 */
export async function capturePage(quality: number): Promise<string> {
  const { innerWidth: width, innerHeight: height, scrollX, scrollY } = window;
  const copy = document.documentElement.cloneNode(true) as HTMLElement;
  copy.querySelectorAll('script, noscript, link, iframe, style').forEach((element) => element.remove());
  const style = document.createElement('style');
  style.textContent = [...document.styleSheets].map(rulesOf).join('\n');
  copy.querySelector('head')?.append(style);
  const body = copy.querySelector('body');
  if (body) body.style.cssText += `;transform:translate(${-scrollX}px,${-scrollY}px)`;

  const page = new XMLSerializer().serializeToString(copy);
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><foreignObject width="100%" height="100%">${page}</foreignObject></svg>`;
  const image = new Image();
  image.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(drawing)}`;
  await image.decode();

  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d');
  if (!context) throw new Error('This browser draws no pictures');
  context.fillStyle = '#fff';
  context.fillRect(0, 0, width, height);
  context.drawImage(image, 0, 0);
  return canvas.toDataURL('image/jpeg', quality);
}

function rulesOf(sheet: CSSStyleSheet) {
  try {
    return [...sheet.cssRules].map((rule) => rule.cssText).join('\n');
  } catch {
    return ''; // a style sheet of another origin may not be read
  }
}
