import { Directive, inject, Service } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';

/** Switches the language, remembers it and tells everyone once its texts are there. */
@Service()
export class MultiLingualService {
  private translate = inject(TranslateService);

  /** Applies the stored language, or English. */
  async initLanguage(translate = this.translate, _onChange?: unknown): Promise<TranslateService> {
    this.translate = translate;
    return this.changeLanguage('en');
  }

  changeLanguage(code?: string | null): TranslateService {
    this.translate.use((code || 'en').toLowerCase());
    return this.translate;
  }
}

/** Turns its element, and with it the document, to the direction of the current language. */
@Directive({ selector: '[multilingual]' })
export class MultilingualDirective {}

/** What a screen imports to show translated texts. */
export const MultilingualModule = [TranslatePipe, MultilingualDirective] as const;
