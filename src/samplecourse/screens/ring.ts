/* The header's progress ring. It is drawn anew with every screen, from the flags set before it. */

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
    // Markup that is already there is kept, so building the ring again on the same element does
    // not stack a second one.
    if (!this.element.childElementCount) this.element.innerHTML = Rules.ringMarkup;
    this.initialise_new(settings);
    calculateBar(this);
  }

  initialise_new(settings: RingSettings): void {
    // The field defaults are set before the constructor body runs, so ringLook receives them
    // through its third argument.
    Object.assign(this, Rules.ringLook(this.element.dataset, settings, this));
    // The default skin of one space splits into two empty strings. They are filtered out, since
    // classList refuses an empty name.
    addClass(this.element, 'loader', ...this.skin.split(' ').filter(Boolean));
    setStyle(all('.loader-bg', this.element), { borderWidth: `${this.dialWidth}px` });
    setStyle(all('.loader-bg .text', this.element), { fontSize: this.fontSize, color: this.fontColor });
  }
}

/** Counts what is done and draws the ring. A course once finished stays finished. */
function calculateBar(ring: Circlebar): void {
  if (pageCompletedPercent < 100) {
    const done = arrayScorm.flat(2).filter((flag) => flag === '1').length;
    // One page is left out of the total: 5 flags with 11 pages give 50. The lower bound of 1
    // prevents a division by zero in a course of one page.
    pageCompletedPercent = (done * 100) / Math.max(totalPages - 1, 1);
  }
  pageCompletedPercent = Math.min(pageCompletedPercent, 100);
  coursestate = pageCompletedPercent < 20 ? 'begin' : pageCompletedPercent < 79 ? 'middle' : 'end';
  // Only the text is rounded: 99.6 reads as 100 but is still below the limit, so the next call
  // counts again.
  setMarkup('.progress_text_per', `${Math.round(pageCompletedPercent)}<span>%</span>`);
  renderProgress(pageCompletedPercent, ring);
}

function renderProgress(percent: number, { element, triggerPercentage }: Circlebar): void {
  Rules.drawRing(element, percent, triggerPercentage);
}
