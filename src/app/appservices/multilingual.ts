import { Directive, ElementRef, inject, Service, type OnDestroy, type OnInit } from '@angular/core';
import { HttpClient } from '@angular/common/http';
import {
  type InterpolationContext,
  TranslateDefaultParser,
  TranslateLoader,
  TranslatePipe,
  TranslateService,
  type TranslationObject,
} from '@ngx-translate/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { answered } from '../api/answered';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession } from '../appsessionobjects/enappsession';
import { kept } from '../appsessionobjects/kept';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { pageKind } from '../pagekind';
import { textsOf } from '../pagescripts/headstart';
import { Events, type LanguageChange } from './events';
import { shownNumber, tagOf } from './locale';

/** Switches the language, remembers it and tells everyone once its texts are there. */
@Service()
export class MultiLingualService {
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _encryptedStorage = inject(EncryptedStorage);
  private readonly _events = inject(Events);
  private translate = inject(TranslateService);
  private changes = 0;

  /** Settles when the texts of the latest language are in: true, or false when not even English came. */
  loaded: Promise<boolean> = Promise.resolve(false);

  /** Applies the stored language. English stands in while none is chosen, and is then not stored. */
  async initLanguage(translate = this.translate, _onChange?: unknown): Promise<TranslateService> {
    this.translate = translate;
    return this.changeLanguage(this._appSessionObject.text(enAppSession.defaultLanguage));
  }

  changeLanguage(code?: string | null): TranslateService {
    const chosen = pageKind().admin ? undefined : code;
    if (chosen && chosen !== this._appSessionObject.text(enAppSession.defaultLanguage)) {
      this._encryptedStorage.set(enAppSession.defaultLanguage, chosen);
    }
    const wanted = (chosen || 'en').toLowerCase();
    kept.set('lngCode', wanted);
    this.loaded = this.load(wanted, ++this.changes);
    return this.translate;
  }

  /** The last change wins, however late its file arrives. When none arrives, the texts stay, or else are English. */
  private async load(code: string, change: number): Promise<boolean> {
    const before = this.translate.getCurrentLang() ?? 'en';
    for (const choice of new Set([code, before, 'en'])) {
      const isLoaded = await firstValueFrom(this.translate.use(choice)).then(
        () => true,
        () => false,
      );
      if (change !== this.changes) return this.loaded;
      if (!isLoaded) continue;
      this.translate.setFallbackLang(choice);
      this._events.publish('changeLanguage', { lngcode: choice, translate: this.translate });
      return true;
    }
    return false;
  }
}

/** Turns its element, and with it the document, to the direction of the current language. */
@Directive({ selector: '[multilingual]' })
export class MultilingualDirective implements OnInit, OnDestroy {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly _events = inject(Events);
  private translate = inject(TranslateService);
  private readonly followed = this.translate.onLangChange.subscribe(({ lang }) => this.apply(lang));
  private readonly onChange = ({ lngcode, translate }: LanguageChange) => {
    this.translate = translate;
    this.apply(lngcode);
  };

  ngOnInit(): void {
    this._events.subscribe('changeLanguage', this.onChange);
    const current = this.translate.getCurrentLang();
    if (current) this.apply(current);
  }

  ngOnDestroy(): void {
    this._events.unsubscribe('changeLanguage', this.onChange);
    this.followed.unsubscribe();
  }

  private apply(language: string | undefined): void {
    const code = (language || 'en').toLowerCase();
    const [direction, other] = code === 'ar' ? ['rtl', 'ltr'] : ['ltr', 'rtl'];
    this.element.dir = document.documentElement.dir = direction;
    this.element.lang = document.documentElement.lang = tagOf(code);
    this.element.classList.remove(other);
    this.element.classList.add(direction, code);
    setTimeout(() => {
      const notice = document.getElementById('plzWait');
      if (notice) notice.textContent = this.translate.instant('Please Wait');
    }, 200);
  }
}

/** What a screen imports to show translated texts. */
export const MultilingualModule = [TranslatePipe, MultilingualDirective] as const;

/** The table of texts of a language, from the page's own folder. The build fills its gaps with English. */
@Service()
export class LanguageFiles extends TranslateLoader {
  private readonly http = inject(HttpClient);

  getTranslation(code: string): Observable<TranslationObject> {
    const address = textsOf(code);
    return answered(address, () => this.http.get<TranslationObject>(address));
  }
}

/** Fills texts in with numbers as their language writes them. */
@Service()
export class LanguageNumbers extends TranslateDefaultParser {
  protected override formatValue(value: unknown, context?: InterpolationContext): string | undefined {
    const text = super.formatValue(value, context);
    return text && shownNumber(text, context?.lang ?? 'en');
  }
}
