/** A ring is drawn in quarters, each turned into its window: at -90 degrees it shows nothing, at 0 all of itself. */
const QUARTERS = ['0-25', '25-50', '50-75', '75-100'] as const;

export interface RingLook {
  value: number;
  maxValue: number;
  counter: number;
  dialWidth: number;
  size: string;
  fontSize: string;
  fontColor: string;
  skin: string;
  triggerPercentage: boolean;
  type: string;
}

export const ringMarkup = QUARTERS.map(
  (quarter) => `
    <div class="spinner-holder-one animate-${quarter}-a">
      <div class="spinner-holder-two animate-${quarter}-b"><div class="loader-spinner"></div></div>
    </div>`,
).join('');

/** Each setting comes from the element's `data-circle-…` attribute, else from the record, else from the standard. */
export function ringLook(
  data: Readonly<Record<string, string | undefined>>,
  record: Partial<RingLook> & { readonly startTime?: number },
  standard: RingLook,
): RingLook {
  const number = (key: string, setting: unknown, otherwise: number): number =>
    parseInt(data[`circle${key}`] ?? '') || parseInt(String(setting)) || otherwise;
  const text = (key: string, setting: string | undefined, otherwise: string): string =>
    data[`circle${key}`] || setting || otherwise;
  return {
    value: number('Starttime', record.startTime, standard.value),
    maxValue: number('Maxvalue', record.maxValue, standard.maxValue),
    counter: number('Counter', record.counter, standard.counter),
    dialWidth: number('Dialwidth', record.dialWidth, standard.dialWidth),
    size: text('Size', record.size, standard.size),
    fontSize: text('Fontsize', record.fontSize, standard.fontSize),
    fontColor: text('Fontcolor', record.fontColor, standard.fontColor),
    skin: text('Skin', record.skin, standard.skin),
    triggerPercentage: Boolean(data['circleTriggerpercentage'] || record.triggerPercentage),
    type: text('Type', record.type, standard.type),
  };
}

/** The degrees of each quarter up to the one that a percentage reaches. Nothing is drawn beyond 100. */
export function quarterTurns(percent: number): number[] {
  const whole = Math.floor(percent);
  if (!(whole >= 0 && whole <= 100)) return [];
  const reached = Math.min(Math.floor(whole / 25), 3);
  return [0, 0, 0].slice(0, reached).concat(-90 + ((whole - reached * 25) * 360) / 100);
}

/** Draws a percentage. A ring that is asked to also carries the class of the quarter reached. */
export function drawRing(ring: HTMLElement, percent: number, marksQuarter: boolean): void {
  const turns = quarterTurns(percent);
  turns.forEach((degrees, n) => {
    const quarter = ring.querySelector<HTMLElement>(`.animate-${QUARTERS[n]}-b`);
    if (quarter) {
      quarter.style.transform = `rotate(${degrees}deg)`;
      quarter.style.transition = 'all 0.5s linear';
    }
  });
  if (!marksQuarter || !turns.length) return;
  ring.classList.remove('circle-loaded-0', 'circle-loaded-25', 'circle-loaded-50', 'circle-loaded-75');
  ring.classList.add(`circle-loaded-${(turns.length - 1) * 25}`);
}
