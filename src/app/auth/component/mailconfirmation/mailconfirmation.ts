import { Component, inject, input, type OnDestroy, type OnInit, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { environment } from '../../../../environments/environment';
import * as ApiConstant from '../../../api/apiconstant';
import { ApiService } from '../../../api/apiservice';
import { queryOf } from '../../../api/queryof';
import { AppBaseComponent } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { kept } from '../../../appsessionobjects/kept';
import { Door } from '../door/door';

/** Time to read that the account is open. */
const READING_MS = 3000;

/** Where the link of a confirmation mail leads: opens the account, then the academy. */
@Component({
  selector: 'app-mailconfirmation',
  imports: [Door, MultilingualModule, RouterLink],
  template: `
    <app-door>
      @switch (state()) {
        @case ('waiting') {
          <p role="status">
            <span class="spinner" aria-hidden="true"></span> {{ 'ACCOUNTOPENS' | translate }}
          </p>
        }
        @case ('active') {
          <div role="status">
            <h1>{{ 'MAILCONFIRMATION' | translate }}</h1>
            @if (isTaken) {
              <a class="btn btn--main btn--big btn--wide" routerLink="/logout">{{
                'GOTOLOGIN' | translate
              }}</a>
            } @else {
              <p>{{ 'YOUAREACTIVATED' | translate }}</p>
            }
          </div>
        }
        @case ('failed') {
          <h1>{{ 'ACCOUNTNOTOPENED' | translate }}</h1>
          <p role="alert">{{ 'CONFIRMATIONLINKBROKEN' | translate }}</p>
          <button class="btn btn--main btn--big btn--wide" type="button" (click)="activeUser()">
            {{ 'TRYAGAIN' | translate }}
          </button>
          <a class="btn btn--quiet" routerLink="/login">{{ 'SIGNIN' | translate }}</a>
        }
      }
    </app-door>
  `,
})
export class MailConfirmation extends AppBaseComponent implements OnInit, OnDestroy {
  private readonly _apiService = inject(ApiService);
  private leaving?: ReturnType<typeof setTimeout>;

  /** Stands for the registration. */
  readonly userid = input.required<string>();

  /** Somebody else is signed in here. Whether that ends is the learner's to say. */
  protected readonly isTaken = !!this._base.session(enAppSession.UserCode);
  protected readonly state = signal<'waiting' | 'active' | 'failed'>('waiting');

  async ngOnInit(): Promise<void> {
    kept.set('LMSver', environment.version);
    await this._base._commonService.isAppInitialized();
    this._base._commonService.showMainUI(true);
    await this.activeUser();
  }

  ngOnDestroy(): void {
    clearTimeout(this.leaving);
  }

  protected async activeUser(): Promise<void> {
    this.state.set('waiting');
    const path = ApiConstant.mailconfirmation.userid + queryOf({ RowGUID: this.userid() });
    try {
      await firstValueFrom(this._apiService.get(path));
    } catch {
      return this.state.set('failed');
    }
    this.state.set('active');
    // It may still ask for this very link.
    this._base._alertService.dismiss();
    if (this.isTaken) return;
    this.leaving = setTimeout(
      () => (location.href = this._base.session(enAppSession.domainUrl) || '/'),
      READING_MS,
    );
  }
}
