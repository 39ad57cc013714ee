/*
 * Formats a value for templates in the current language, or in English while none is set; being
 * impure, it follows a change of language.
 */
import { inject, Pipe, type PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { shownNumber } from '../appservices/locale';

/** "4,7" in languages that write it so; nothing else changes. */
@Pipe({ name: 'shownNumber', pure: false })
export class ShownNumber implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(value: unknown): string {
    return shownNumber(value, this.translate.getCurrentLang() ?? 'en');
  }
}
