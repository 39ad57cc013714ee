import { booleanAttribute, Directive, input } from '@angular/core';

/** A field for a number. Keys are filtered; what arrives by other ways becomes 0 unless it is a number. */
@Directive({
  selector: '[Numbers]',
  host: {
    '(keydown)': 'filter($event)',
    '(change)': 'check($event)',
    '(paste)': 'paste($event)',
  },
})
export class NumbersDirective {
  readonly allowDecimals = input(true, { transform: booleanAttribute });
  readonly allowSign = input(false, { transform: booleanAttribute });
  readonly decimalSeparator = input('.');

  protected filter(event: KeyboardEvent): void {
    const { key } = event;
    const isCommand = (event.ctrlKey || event.metaKey) && ['a', 'c', 'v', 'x'].includes(key);
    const passes =
      isCommand ||
      ['Backspace', 'ArrowLeft', 'ArrowRight', 'Escape', 'Tab'].includes(key) ||
      /^\d+$/.test(key) ||
      this.takesSign(event.target as HTMLInputElement, key);
    if (!passes) event.preventDefault();
  }

  protected check({ target }: Event): void {
    const field = target as HTMLInputElement;
    this.write(field, field.value);
  }

  protected paste(event: ClipboardEvent): void {
    event.preventDefault();
    this.write(event.target as HTMLInputElement, event.clipboardData?.getData('text/plain') ?? '');
  }

  private write(field: HTMLInputElement, text: string): void {
    const number = this.numberOf(text);
    if (field.value === number) return;
    field.value = number;
    // The form listens to what is typed.
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }

  private takesSign({ value, selectionStart }: HTMLInputElement, key: string): boolean {
    const cursor = selectionStart ?? 0;
    const separator = this.decimalSeparator() === '.' ? '.' : ',';
    if (key === separator) {
      return this.allowDecimals() && !value.includes(separator) && !(value.includes('-') && cursor <= 1);
    }
    return (
      key === '-' && this.allowSign() && !value.includes('-') && !value.startsWith(separator) && cursor === 0
    );
  }

  private numberOf(typed: string): string {
    const separator = this.decimalSeparator();
    const text = (typed.startsWith(separator) ? '0' : '') + typed + (typed.endsWith(separator) ? '0' : '');
    const sign = this.allowSign() ? '-?' : '';
    const decimals = this.allowDecimals() ? '([.,]\\d+)?' : '';
    const isEmptyNumber = !text && !sign && !decimals;
    return isEmptyNumber || new RegExp(`^${sign}\\d+${decimals}$`).test(text) ? text : '0';
  }
}
