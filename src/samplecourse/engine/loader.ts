/* Hands a rendered screen to its builder. */

/** Called once per render: at once for a screen without narration, else when its narration plays. */
function loadPages(
  template: string,
  topicData: PageRecord | undefined,
  topicTemplateId: string,
  _templateAudio: string,
  position: Position,
  xmlName: string,
): void {
  cancelTimersExcept(idTimerTemp);
  if (prevAttempt === '1') blinkEnableMyNextButton();
  show('.footer-wrap');

  const help = topicTemplateId === 'Help.html' && screenBuilder('makeHelp');
  if (help) return help(template, topicData, position);
  if (topicTemplateId === 'VideoTemplate.html')
    return makeVideoTemplate(template, topicData, position, xmlName);
  if (topicTemplateId === 'MCQWithSingleScenarioRadio.html')
    return makeMCQWithSingleScenarioRadio(template, topicData);

  sliderEnabled = getCurrentScreen().sliderEnabled === 'true';
  setStyle('#sliderBar', { opacity: sliderEnabled ? '1' : '0.5' });
  setMarkup('.template-container .content', '');
  makeFunc = builderName(topicTemplateId);
  callMakeFunction();
}

type ScreenBuilder = (template: string, topicData: PageRecord | undefined, position: Position) => void;

/** The builder that the screen's template asks for; empty when it asks for none. */
var makeFunc = '';

/** These work on their template where it stands. This course has neither. */
const LATE_BUILDERS: Readonly<Record<string, string | undefined>> = {
  'eod.html': 'makeeod',
  'Orientation.html': 'makeOrientation',
};

/** Has the screen built. A template without a builder is shown as it is. */
function callMakeFunction(): void {
  const build = screenBuilder(makeFunc);
  if (build) build(template, topicData, USERSTATE);
  else setMarkup('.template-container .content', template);
  screenBuilder(LATE_BUILDERS[topicTemplateId])?.(template, topicData, USERSTATE);
}

/** "010101-101-a.html" is built by the page-wide function `make010101_101_a`. */
function builderName(templateName: string): string {
  return templateName.includes('-') ? `make${templateName.replaceAll('.html', '').replaceAll('-', '_')}` : '';
}

function screenBuilder(name = ''): ScreenBuilder | undefined {
  const builder = (window as unknown as Record<string, unknown>)[name];
  return typeof builder === 'function' ? (builder as ScreenBuilder) : undefined;
}

/** A one-shot timer that can stand still. */
class PauseableTimeout {
  triggerTime: number;
  t: number | null;
  paused_timeLeft = 0;

  constructor(
    readonly func: () => void,
    delay: number,
  ) {
    this.triggerTime = Date.now() + delay;
    this.t = setTimeout(func, delay);
  }

  getTimeLeft(): number {
    return this.triggerTime - Date.now();
  }

  pause(): void {
    this.paused_timeLeft = this.getTimeLeft();
    this.clearTimeout();
    this.t = null;
  }

  resume(): void {
    this.t ??= setTimeout(this.func, this.paused_timeLeft);
  }

  clearTimeout(): void {
    clearTimeout(this.t ?? undefined);
  }
}

/** A periodic timer that can stand still. */
class PauseableInterval {
  readonly triggerSetAt = Date.now();
  i: number | null;
  paused_timeLeft = 0;

  constructor(
    readonly func: () => void,
    readonly delay: number,
  ) {
    this.i = setInterval(func, delay);
  }

  getTimeLeft(): number {
    return this.delay - ((Date.now() - this.triggerSetAt) % this.delay);
  }

  pause(): void {
    this.paused_timeLeft = this.getTimeLeft();
    this.clearInterval();
    this.i = null;
  }

  resume(): void {
    this.i ??= setTimeout(() => this.restart(this), this.paused_timeLeft);
  }

  restart(timer: PauseableInterval): void {
    timer.i = setInterval(timer.func, timer.delay);
  }

  clearInterval(): void {
    clearInterval(this.i ?? undefined);
  }
}
