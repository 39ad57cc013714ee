import { Component, inject, type OnInit, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { environment } from '../../../../environments/environment';
import { AppBaseComponent } from '../../../appbase';
import { ModalService } from '../../../appservices/modal';
import { MultilingualModule } from '../../../appservices/multilingual';
import { sameId } from '../../../learning/courses/course';
import type { DomainRow } from '../../../model/loginresponse';
import { AuthService } from '../../authservice';
import { Organisations } from './organisations';

/** Below the sign-in form: the ways to another organisation, as far as there are any. */
@Component({
  selector: 'app-domain-choice',
  imports: [MultilingualModule],
  template: `
    @if (getDomainData().length > 1) {
      <div class="field">
        <label class="field__label" for="domainurl">{{ 'ORGANISATION' | translate }}</label>
        <select
          #domain
          class="input select"
          id="domainurl"
          [disabled]="isBusy()"
          (change)="changeDomain(domain)"
        >
          @for (one of getDomainData(); track one.Ref_Domain_ID) {
            <option [value]="one.DomainName" [selected]="one.DomainName === domainurl()">
              {{ one.DomainName }}
            </option>
          }
        </select>
      </div>
    }
    @if (isShared) {
      <button class="btn btn--quiet btn--wide" type="button" (click)="goBackToDomainSelection()">
        {{ 'OTHERORGANISATION' | translate }}
      </button>
    }
  `,
})
export class DomainChoice extends AppBaseComponent implements OnInit {
  private readonly auth = inject(AuthService);
  private readonly modal = inject(ModalService);
  private readonly organisations = inject(Organisations);
  private readonly translate = inject(TranslateService);

  protected readonly isShared = this._base._commonService.isMobile() && !environment.singleDomain;
  protected readonly getDomainData = signal<readonly DomainRow[]>([]);
  protected readonly domainurl = signal('');
  protected readonly isBusy = signal(false);

  async ngOnInit(): Promise<void> {
    if ((await this._base._appSessionObject.settingValue('rbtIsDomainDropdown')) === 'Yes')
      await this.getDomainList().catch(() => undefined);
  }

  /** The organisation and its children; from a child there is a way back to the parent. */
  private async getDomainList(): Promise<void> {
    const id = this._base.domainId;
    const all = await firstValueFrom(this.auth.getAllDomain());
    const current = all.find(({ Ref_Domain_ID }) => sameId(Ref_Domain_ID, id));
    this.domainurl.set(current?.DomainName ?? '');
    this.getDomainData.set(
      all.filter(
        (one) =>
          one === current ||
          sameId(one.Parent_ID, id) ||
          (current && sameId(one.Ref_Domain_ID, current.Parent_ID)),
      ),
    );
  }

  protected async changeDomain(field: HTMLSelectElement): Promise<void> {
    this.isBusy.set(true);
    try {
      await (this.isShared ? this.organisations.open(field.value) : this.organisations.switchTo(field.value));
      location.reload();
    } catch {
      field.value = this.domainurl();
      this.isBusy.set(false);
      this.modal.error(String(this.translate.instant('SOMETHING_WENT_WRONG')));
    }
  }

  protected goBackToDomainSelection(): void {
    this._base._encryptedStorage.remove('selected_org');
    location.reload();
  }
}
