import { afterNextRender, Component, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { form, validate } from '@angular/forms/signals';
import { firstValueFrom } from 'rxjs';
import { AppBaseComponent } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { mistake, SignalField } from '../../../shared/field/signalfield';
import { AuthService } from '../../authservice';
import { MasterDataService } from '../../masterdataservice';
import { entriesOf } from '../../registrationfields';
import { FirstPage } from '../signin/firstpage';
import { profileUpdate, withoutBlanks } from './profileupdate';

const LONGEST = 100;

/** Asks learners what their organisation still wants to know of them, before anything else. */
@Component({
  selector: 'app-masterdata',
  templateUrl: './masterdata.html',
  imports: [MultilingualModule, SignalField],
})
export class MasterData extends AppBaseComponent {
  private readonly _authService = inject(AuthService);
  private readonly _masterDataServices = inject(MasterDataService);
  private readonly firstPage = inject(FirstPage);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');

  /** As the tenant names what is missing. */
  protected readonly labels = this._masterDataServices.missing();
  /** Label -> answers that others have given. */
  protected readonly suggestions = signal<Readonly<Record<string, readonly string[]>>>({});
  protected readonly busy = signal(false);
  protected readonly hasFailed = signal(false);

  private readonly answers = signal<Record<string, string>>(
    Object.fromEntries(this.labels.map((label) => [label, ''])),
  );
  protected readonly masterDataForm = form(
    this.answers,
    (path) => {
      for (const label of this.labels)
        validate(path[label], ({ value }) => {
          const answer = value().trim();
          if (!answer) return mistake('LNAFIELDISREQUIRED');
          return mistake(answer.length > LONGEST ? 'ANSWERTOOLONG' : undefined);
        });
    },
    { submission: { action: () => this.submit() } },
  );

  constructor() {
    super();
    afterNextRender(() => void this.open());
  }

  private async open(): Promise<void> {
    this._base._commonService.showMainUI(true);
    if (!this.labels.length) return void this.firstPage.redirectToModule();
    this.dialog().nativeElement.showModal();
    const lists = this.labels.filter((label) => this._masterDataServices.isMaster(label));
    await Promise.all(lists.map((label) => this.suggest(label)));
  }

  /** Any text is an answer, so nobody waits for these. */
  private async suggest(label: string): Promise<void> {
    const asked = this._masterDataServices.getMasterData(label, this._base.domainId);
    const names = entriesOf(await firstValueFrom(asked).catch(() => null)).map(({ Name }) => Name);
    this.suggestions.update((known) => ({ ...known, [label]: names }));
  }

  private async submit(): Promise<void> {
    if (this.busy()) return;
    this.busy.set(true);
    this.hasFailed.set(false);
    const answers = Object.fromEntries(
      Object.entries(this.answers()).map(([label, answer]) => [label, answer.trim()]),
    );
    const update = profileUpdate(answers, {
      UserCode: this._base.session(enAppSession.UserCode),
      EmailID: this._base.session(enAppSession.Email),
      Ref_Domain_ID: this._base.domainId,
    });
    const reply = await firstValueFrom(this._masterDataServices.postMasterData(update)).catch(
      (failure: unknown) => {
        const place = 'mandatorymasterdata';
        this._base._globalErrorHandler.logError(failure, place, place, 'Post', location.href);
      },
    );
    if (reply?.message === 'USER DEATILS UPDATE SUCCESSFULLY') await this.goOn(answers);
    else this.hasFailed.set(true);
    this.busy.set(false);
  }

  private async goOn(answers: Readonly<Record<string, string>>): Promise<void> {
    for (const [label, answer] of Object.entries(answers)) {
      const [, key] = Object.entries(enAppSession).find(([name]) => name === withoutBlanks(label)) ?? [];
      if (key !== undefined) this._base._encryptedStorage.set(key, answer);
    }
    await this.refreshMasters();
    this.dialog().nativeElement.close();
    this._base._alertService.success('Thank You for providing your details', true);
    await this.firstPage.redirectToModule();
  }

  /** Only the sign-in tells them. Without an answer the old ones stay until the next one. */
  private async refreshMasters(): Promise<void> {
    const { _appSessionObject: session, _encryptedStorage } = this._base;
    const isAdvanced = (await session.settingValue('rbtAPIRequestMode')) === 'Advance';
    const user = session.text(enAppSession.UserCode) || session.text(enAppSession.Email);
    const password = session.text(enAppSession.UserPassWord);
    const asked = this._authService.login(user, password, this._base.domainId, 'false', isAdvanced);
    const reply = await firstValueFrom(asked).catch(() => undefined);
    if (Array.isArray(reply?.UserMasters))
      _encryptedStorage.set(enAppSession.UserMasters, JSON.stringify(reply.UserMasters));
  }
}
