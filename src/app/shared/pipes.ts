import { inject, Pipe, type PipeTransform } from '@angular/core';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';
import { TranslateService } from '@ngx-translate/core';
import { forFrame } from '../../wire/ownhost';

/** Ascending by one field. */
@Pipe({ name: 'sort' })
export class SortPipe implements PipeTransform {
  transform<T>(list: readonly T[] | null | undefined, field: keyof T): T[] | undefined {
    if (!Array.isArray(list)) return undefined;
    return list.toSorted((a, b) => (a[field] < b[field] ? -1 : a[field] > b[field] ? 1 : 0));
  }
}

/** The rows whose field holds the value; blanks around either don't count. */
@Pipe({ name: 'filter' })
export class FilterPipe implements PipeTransform {
  transform<T>(
    list: readonly T[] | null | undefined,
    [field, value]: readonly [keyof T, unknown],
  ): T[] | undefined {
    if (!Array.isArray(list)) return undefined;
    return list.filter((row) => String(row[field]).trim() === String(value).trim());
  }
}

/** Markup in which the term is marked. Bind it to `innerHTML`, which keeps dangerous parts out. */
@Pipe({ name: 'highlight' })
export class HighlightPipe implements PipeTransform {
  transform(text: string | null | undefined, term: string): string | undefined {
    if (!text) return undefined;
    if (!term || !text.toLowerCase().includes(term)) return text;
    const pattern = term.replace(/[$()*+.?[\\\]^{|}]/g, '\\$&');
    return text.replace(new RegExp(pattern, 'gi'), "<mark class='highlight_color_global'>$&</mark>");
  }
}

/** An address that a frame may show. What could run as a script becomes an empty page. */
@Pipe({ name: 'safe' })
export class SafePipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(address: string): SafeResourceUrl {
    // Phones serve the files of the app under a scheme of their own.
    const isPage = /^(https?|file):/i.test(address) || address.startsWith(location.protocol);
    return this.sanitizer.bypassSecurityTrustResourceUrl(isPage ? forFrame(address, location) : '');
  }
}

const DIGITS = ['ZERO', 'ONE', 'TWO', 'THREE', 'FOUR', 'FIVE', 'SIX', 'SEVEN', 'EIGHT', 'NINE'];

/** A number digit by digit in the current language. */
@Pipe({ name: 'translateNum' })
export class TranslateNumPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform<T>(value: T): T | string {
    const text = String(value || '');
    if (!text || Number.isNaN(Number(text))) return value;
    return text.replace(/\d/g, (digit) => this.translate.instant(DIGITS[Number(digit)]) as string);
  }
}
