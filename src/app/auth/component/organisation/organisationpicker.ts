import {
  Component,
  DestroyRef,
  inject,
  type OnInit,
  output,
  signal,
  type WritableSignal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { environment } from '../../../../environments/environment';
import { ApiService } from '../../../api/apiservice';
import { AppBaseComponent } from '../../../appbase';
import { ModalService } from '../../../appservices/modal';
import { MultilingualModule } from '../../../appservices/multilingual';
import { MultiTenancy, UnknownTenant } from '../../../appservices/multitenancy';
import { Helpers } from '../../../helpers';
import type { DomainRow } from '../../../model/loginresponse';
import type { SettingKey } from '../../../model/settingkey';
import { AuthService } from '../../authservice';
import { NoTheme, Organisations } from './organisations';

/** Where an app of several organisations begins: it asks for the learner's own, unless it was chosen before. */
@Component({
  selector: 'app-organisation-picker',
  imports: [MultilingualModule],
  templateUrl: './organisationpicker.html',
  styleUrl: './organisationpicker.css',
})
export class OrganisationPicker extends AppBaseComponent implements OnInit {
  /** The organisation's settings are stored, and its look is on the phone. */
  readonly chosen = output();

  private readonly api = inject(ApiService);
  private readonly auth = inject(AuthService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly modal = inject(ModalService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly organisations = inject(Organisations);
  private readonly translate = inject(TranslateService);

  protected readonly isTyped = environment.isDynamicBinding;
  protected readonly suggestions = environment.domainList;
  protected readonly name = signal(String(this._base._encryptedStorage.read('selected_org') ?? ''));
  protected readonly isBusy = signal(true);
  protected readonly domainList = signal<readonly (DomainRow & { readonly DomainLogoUrl: string })[]>([]);
  protected readonly logo = signal('');
  protected readonly cover = signal('');

  constructor() {
    super();
    // Behind it may stand the sign-in of the organisation before.
    const pages = document.querySelector('.maincontainer');
    pages?.setAttribute('inert', '');
    this.destroyRef.onDestroy(() => pages?.removeAttribute('inert'));
    // The organisation names the page from then on.
    this.translate
      .stream('CHOOSEORGANISATION')
      .pipe(takeUntilDestroyed())
      .subscribe((name: string) => (document.title = name));
  }

  async ngOnInit(): Promise<void> {
    Helpers.setLoading(false);
    if (this.name()) await this.choose(this.name());
    else this.isBusy.set(false);
    // After a sign-out the app has gone on by itself.
    if (this.destroyRef.destroyed) return;
    // The organisation before may sign for itself only.
    await this.api.SwitchEnvoirement();
    void this.show(this.logo, this.isTyped ? 'brParentDomainLogo' : 'brMobileAppGroupLMSIcon');
    if (this.isTyped) void this.show(this.cover, 'brParentDomainBG');
    else await this.getAllChildDomain();
  }

  /** A picture of the app's own organisation, whichever was chosen before. */
  private async show(picture: WritableSignal<string>, key: SettingKey): Promise<void> {
    const asked = this._base._commonService.DomainSwitchValue(environment.domainID, key);
    const [setting] = await firstValueFrom(asked).catch(() => []);
    picture.set(setting?.SwitchOptions ?? '');
  }

  protected async gotoOrganization(): Promise<void> {
    const name = this.name().trim();
    if (this.isBusy()) return;
    if (!name) return this.tell('The LMS Name is Mandatory to proceed');
    await this.choose(name);
  }

  protected async choose(name: string): Promise<void> {
    if (!this._base._commonService.isOnLine()) {
      this.isBusy.set(false);
      return this.tell('Please check Internet and try again');
    }
    this.isBusy.set(true);
    const hadTenant = this.multiTenancy.hasStoredTenant();
    try {
      await this.organisations.open(name);
      // The pages behind still show the organisation before.
      if (hadTenant) location.reload();
      else this.chosen.emit();
    } catch (error) {
      this.tell(reasonOf(error));
    } finally {
      this.isBusy.set(false);
    }
  }

  private async getAllChildDomain(): Promise<void> {
    try {
      this.domainList.set(await firstValueFrom(this.auth.getAllDomainStatus(environment.domainID)));
    } catch {
      this.tell('SOMETHING_WENT_WRONG');
    }
  }

  private tell(text: string): void {
    this.modal.error(String(this.translate.instant(text)));
  }
}

function reasonOf(error: unknown): string {
  if (error instanceof NoTheme)
    return 'This is not yet configured for the Mobile App. Requesting you to access the LMS in a web browser.';
  if (error instanceof UnknownTenant)
    return 'The LMS Name does no exists. Please try to put the Name of your organisation.';
  return 'SOMETHING_WENT_WRONG';
}
