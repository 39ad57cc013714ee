/* The header's progress ring. It is drawn anew with every screen, from the flags set before it. */

const RING_QUARTERS = ['0-25', '25-50', '50-75', '75-100'] as const;

class Circlebar {
  readonly element: HTMLElement;
  value = 0;
  maxValue = 60;
  counter = 1000;
  dialWidth = 2;
  size = '150px';
  fontSize = '1px';
  fontColor = '#FF9900';
  skin = ' ';
  triggerPercentage = false;
  type = 'timer_new';

  constructor(settings: RingSettings) {
    this.element = all(settings.element)[0];
    const quarters = RING_QUARTERS.map(
      (quarter) => `
        <div class="spinner-holder-one animate-${quarter}-a">
          <div class="spinner-holder-two animate-${quarter}-b"><div class="loader-spinner"></div></div>
        </div>`,
    );
    if (!this.element.childElementCount) this.element.innerHTML = quarters.join('');
    this.initialise_new(settings);
    calculateBar(this);
  }

  /** Takes each setting from the element's `data-circle-…` attribute, else from the record, else as it is. */
  initialise_new(settings: RingSettings): void {
    const given = new Map(
      [...this.element.attributes].map(({ name, value }) => [name.replace('data-circle-', ''), value]),
    );
    const number = (key: string, setting: number | undefined, standard: number): number =>
      parseInt(given.get(key) ?? '') || Math.trunc(setting ?? 0) || standard;
    const text = (key: string, setting: string | undefined, standard: string): string =>
      given.get(key) || setting || standard;
    this.value = number('starttime', settings.startTime, this.value);
    this.maxValue = number('maxvalue', settings.maxValue, this.maxValue);
    this.counter = number('counter', settings.counter, this.counter);
    this.dialWidth = number('dialwidth', settings.dialWidth, this.dialWidth);
    this.size = text('size', settings.size, this.size);
    this.fontSize = text('fontsize', settings.fontSize, this.fontSize);
    this.fontColor = text('fontcolor', settings.fontColor, this.fontColor);
    this.skin = text('skin', settings.skin, this.skin);
    this.triggerPercentage = Boolean(given.get('triggerpercentage') || settings.triggerPercentage);
    this.type = text('type', settings.type, this.type);

    addClass(this.element, 'loader', ...this.skin.split(' ').filter(Boolean));
    setStyle(all('.loader-bg', this.element), { borderWidth: `${this.dialWidth}px` });
    setStyle(all('.loader-bg .text', this.element), { fontSize: this.fontSize, color: this.fontColor });
  }
}

/** Counts what is done and draws the ring. A course once finished stays finished. */
function calculateBar(ring: Circlebar): void {
  if (pageCompletedPercent < 100) {
    const done = arrayScorm.flat(2).filter((flag) => flag === '1').length;
    pageCompletedPercent = Math.min((done * 100) / Math.max(totalPages - 1, 1), 100);
  }
  pageCompletedPercent = Math.min(pageCompletedPercent, 100);
  coursestate = pageCompletedPercent < 20 ? 'begin' : pageCompletedPercent < 79 ? 'middle' : 'end';
  setMarkup('.progress_text_per', `${Math.round(pageCompletedPercent)}<span>%</span>`);
  renderProgress(pageCompletedPercent, ring);
}

/** Turns the quarters: at -90 degrees a quarter shows nothing, at 0 degrees all of it. */
function renderProgress(percent: number, { element, triggerPercentage }: Circlebar): void {
  const whole = Math.floor(percent);
  if (!(whole <= 100)) return;
  const current = Math.min(Math.floor(whole / 25), 3);
  RING_QUARTERS.slice(0, current + 1).forEach((quarter, n) => {
    const angle = n < current ? 0 : -90 + ((whole - n * 25) / 100) * 360;
    setStyle(all(`.animate-${quarter}-b`, element), {
      transform: `rotate(${angle}deg)`,
      transition: 'all 0.5s linear',
    });
  });
  if (!triggerPercentage) return;
  removeClass(element, 'circle-loaded-0', 'circle-loaded-25', 'circle-loaded-50', 'circle-loaded-75');
  addClass(element, `circle-loaded-${current * 25}`);
}
