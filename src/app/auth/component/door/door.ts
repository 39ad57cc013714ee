import { Component, computed, DestroyRef, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { BackButton } from '../../../../device';
import { AppBase } from '../../../appbase';
import { MultiLingualService, MultilingualModule } from '../../../appservices/multilingual';
import { MultiTenancy } from '../../../appservices/multitenancy';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import type { LanguageDetail } from '../../../model/domain';
import { rowsOf } from '../../../model/rowsof';
import { doorSettings } from './settings';

/** What stands around the forms before the signed-in area: the tenant's logo, languages, picture and small print. */
@Component({
  selector: 'app-door',
  templateUrl: './door.html',
  styleUrl: './door.css',
  imports: [MultilingualModule],
})
export class Door {
  private readonly _base = inject(AppBase);
  private readonly _multiLingual = inject(MultiLingualService);
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly translate = inject(TranslateService);

  /** Beside forms for passwords the tenant's text is there only where the tenant wants it. */
  readonly isForPassword = input(false);

  private readonly settings = signal<Partial<ReturnType<typeof doorSettings>>>({});
  protected readonly copyText = computed(() => this.settings().copyText ?? '');
  protected readonly logo = computed(() =>
    this._base._commonService.pathbind(this.settings().logo ?? '', 'commonImages'),
  );
  protected readonly topRightvalue = computed(() =>
    this.isForPassword() && !this.settings().hasTopBar ? undefined : this.settings().topRightvalue,
  );
  protected readonly loginbg = computed(() => this.settings().loginbg);
  protected readonly Language = signal<readonly LanguageDetail[]>([]);
  protected readonly languagecode = signal('en');
  protected readonly year = new Date().getFullYear();

  constructor() {
    // A screen with a way back of its own says so with a higher number.
    const leave = () => void this._base._navigation.navigate(['/login']);
    inject(DestroyRef).onDestroy(inject(BackButton).register(50, leave));
    // A form may offer languages too.
    this.translate.onLangChange
      .pipe(takeUntilDestroyed())
      .subscribe(({ lang }) => this.languagecode.set(lang));
    void this.load();
  }

  protected async change(code: string): Promise<void> {
    this.languagecode.set(code);
    const translate = this._multiLingual.changeLanguage(code);
    await this._multiLingual.loaded;
    // What did not come can be chosen once more.
    this.languagecode.set(translate.getCurrentLang() ?? 'en');
  }

  private async load(): Promise<void> {
    const { _appSessionObject: session, _commonService } = this._base;
    await _commonService.isAppInitialized();
    this.settings.set(doorSettings(session));
    void this._multiTenancy.setProjetIconTitle();
    await this._multiTenancy.language;
    const languages = rowsOf<LanguageDetail>(session.text(enAppSession.languageMaster));
    const hasChoice =
      (await session.settingValue('rbtShowLanguageDropdown')).toUpperCase() === 'YES' && languages.length > 1;
    this.Language.set(hasChoice ? languages : []);
    this.languagecode.set(session.text(enAppSession.defaultLanguage).toLowerCase() || 'en');
    // The list of languages may have come after the texts.
    if (this.languagecode() !== this.translate.getCurrentLang()) await this._multiLingual.initLanguage();
  }
}
