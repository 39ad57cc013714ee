import { inject, Pipe, type PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { shownDay } from './dates';

/** "12 May 2026" in the learner's language; nothing for a text that is no date. */
@Pipe({ name: 'shownDay', pure: false })
export class ShownDay implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(text: string | null | undefined): string {
    return shownDay(text, this.translate.getCurrentLang() ?? 'en');
  }
}
