/* Fetches what the next screens need, so that it is there when they open. Nothing waits for it. */

/** Pictures and narrations to fetch before anything else. */
const preloadCacheItems: { images: string[]; audios: string[] } = { images: [], audios: [] };
/** The pages of a walk through the course: their narrations and their templates. */
const screenObj: { audios: string[][] } = { audios: [] };
const pageArr: string[] = [];
/** These take their look from the frame's style sheets. */
const WITHOUT_SHEET = ['VideoTemplate.html', 'MCQWithSingleScenarioRadio.html'];

function preloadingHomeItems(): void {
  const { images, audios } = preloadCacheItems;
  if (images.length) void preloadImages(images).then(() => preloadInitialAudios(audios));
  createArray();
}

/** Lists each screen of the first topic of every module but the last. */
function createArray(): void {
  const modules = getCourseStructure().course.module.slice(0, -1);
  for (const { templateID, audioName } of modules.flatMap(({ topic }) => topic[0].screen)) {
    pageArr.push(templateID);
    screenObj.audios.push(audioName ? audioName.split(',') : []);
  }
}

function preloadInitialAudios(names: readonly string[]): void {
  for (const name of names) {
    const sound = new Audio(`Media/eng/audio/${name}.mp3`);
    sound.preload = 'auto';
    sound.load();
  }
}

/** Settles when each picture has arrived or failed. */
function preloadImages(addresses: readonly string[]): Promise<unknown> {
  const images = addresses.filter(Boolean).map((address) => Object.assign(new Image(), { src: address }));
  return Promise.allSettled(images.map((image) => image.decode()));
}

/** Fetches what the page at the page counter shows and says. */
function cachePages(): void {
  if (_pageNum >= pageArr.length) return;
  preloadInitialAudios(screenObj.audios[_pageNum]);
  loadCSS_HTML(pageArr[_pageNum]);
}

function loadCSS_HTML(templateName: string): void {
  if (WITHOUT_SHEET.includes(templateName)) return;
  loadCSSFile(`Scripts/engine/css/${templateName.replace('.html', '.css')}`, (sheetImages) =>
    preloadAutoImages(templateName, sheetImages),
  );
}

/** Fetches the pictures of a page: those of its style sheet, of its template and of its builder. */
function preloadAutoImages(templateName: string, sheetImages: readonly string[]): void {
  const sources = [getTemplateData(templateName), String(screenBuilder(builderName(templateName)) ?? '')];
  const named = sources.flatMap((source) => [...source.matchAll(/["'](Media\/[^"']+\.(?:jpg|png))["']/g)]);
  void preloadImages([...sheetImages, ...named.map(([, address]) => address)]);
}

/** The style sheet of the screen on show; the next screen takes it away. */
function loadCurrentCSS(address: string): void {
  appendSheet(address, 'tempcssid');
}

/** Loads a style sheet only to learn which pictures it names. */
function loadCSSFile(address: string, found: (images: string[]) => void): void {
  const link = appendSheet(address, 'Nextcssid');
  link.media = 'not all';
  link.onerror = () => link.remove();
  link.onload = () => {
    const rules = [...(link.sheet?.cssRules ?? [])].map(({ cssText }) => cssText).join();
    link.remove();
    found([...rules.matchAll(/\.\.\/\.\.\/\.\.\/([^"')]+)/g)].map(([, image]) => image));
  };
}

function appendSheet(address: string, id: string): HTMLLinkElement {
  const link = document.createElement('link');
  Object.assign(link, { id, rel: 'stylesheet', type: 'text/css', href: address });
  document.head.append(link);
  return link;
}

function loadJSFile(address: string): void {
  const script = document.createElement('script');
  script.src = address;
  document.body.append(script);
}
