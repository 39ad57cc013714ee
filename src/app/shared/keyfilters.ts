import { Directive } from '@angular/core';

/**
 * Refuses keys while the learner types. The field's text followed by the key's name is judged, wherever the cursor
 * stands; pasted text is not.
 */
@Directive({ host: { '(keydown)': 'filter($event)' } })
abstract class KeyFilter {
  protected abstract accepts(text: string, key: string): boolean;

  protected filter(event: KeyboardEvent): void {
    const { key } = event;
    if (['Backspace', 'Tab', 'End', 'Home'].includes(key)) return;
    if (!this.accepts((event.target as HTMLInputElement).value, key)) event.preventDefault();
  }
}

/** One to three digits. */
@Directive({ selector: '[myNumberOnly]' })
export class NumberOnlyDirective extends KeyFilter {
  protected accepts(text: string, key: string): boolean {
    return /^\d{1,3}$/.test(text + key);
  }
}

/** No punctuation but the hyphen and the underscore. */
@Directive({ selector: '[splCharRestrict]' })
export class SplCharRestrictDirective extends KeyFilter {
  protected accepts(text: string, key: string): boolean {
    return !/[`~!@#$%^&*()+={}|[\]\\:';"<>?,./]/.test(text + key);
  }
}

/** Begins with a digit and holds one point at most. */
@Directive({ selector: '[decimalOnly]' })
export class DecimalOnlyDirective extends KeyFilter {
  protected accepts(text: string, key: string): boolean {
    return /^\d/.test(text + key) && !(key === '.' && text.includes('.'));
  }
}
