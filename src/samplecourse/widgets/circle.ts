/*
 * A dial that counts seconds. A page that wants it loads this script after `rules` and `page`, and instead of the
 * header's ring, which has the same name.
 */
{
  class CountdownDial {
    readonly element: HTMLElement;
    value = 0;
    maxValue = 60;
    counter = 1000;
    dialWidth = 5;
    size = '150px';
    fontSize = '20px';
    fontColor = 'rgb(135, 206, 235)';
    skin = ' ';
    triggerPercentage = false;
    type = 'timer_new';

    constructor(settings: RingSettings) {
      this.element = all(settings.element)[0];
      this.element.insertAdjacentHTML('beforeend', Rules.ringMarkup);
      this.initialise_new(settings);
      if (this.type === 'timer_new') this.textFilter();
    }

    initialise_new(settings: RingSettings): void {
      Object.assign(this, Rules.ringLook(this.element.dataset, settings, this));
      addClass(this.element, 'loader', ...this.skin.split(' ').filter(Boolean));
      setStyle(this.element, { width: this.size, height: this.size });
      setStyle(all('.loader-bg, .loader-spinner', this.element), { borderWidth: `${this.dialWidth}px` });
      setStyle(all('.loader-bg .text', this.element), { fontSize: this.fontSize, color: this.fontColor });
    }

    /** Counts until the maximum is reached. */
    textFilter(): void {
      let elapsed = this.value * 1000;
      const ticks = setInterval(() => {
        if (this.value >= this.maxValue) return clearInterval(ticks);
        elapsed += this.counter;
        this.value = Math.floor(elapsed / 1000);
        this.renderProgress((this.value * 100) / this.maxValue);
        const text = all('.text', this.element);
        text.forEach((line) => (line.dataset['value'] = String(this.value)));
        setText(text, Rules.sessionTime(this.value));
      }, this.counter);
    }

    renderProgress(percent: number): void {
      Rules.drawRing(this.element, percent, this.triggerPercentage);
    }

    /** Shows a number, and the ring at as many percent. */
    setValue(value: number): void {
      this.value = value;
      this.renderProgress(value);
      setText(all('.text', this.element), value);
    }
  }

  Object.assign(window, { Circlebar: CountdownDial });
}
