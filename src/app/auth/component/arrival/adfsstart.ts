import { Component, DestroyRef, inject, signal } from '@angular/core';
import { Platform } from '../../../../device';
import { AppBaseComponent } from '../../../appbase';
import { webAddress } from '../../../common/addresses';
import { MultilingualModule } from '../../../appservices/multilingual';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { ADFSTokenService } from '../../adfstokenservice';
import { OutsidePage } from '../../outsidepage';
import { FirstPage } from '../signin/firstpage';
import { AdfsSignIn } from './adfssignin';
import { Arrival } from './arrival';

/**
 * Leads to the organisation's ADFS server. A browser leaves for it and comes back at `AdfsReturn`; a phone's app shows
 * it in a window of its own and goes on here.
 */
@Component({
  selector: 'app-auth-ssoinitiation',
  imports: [Arrival, MultilingualModule],
  template: `
    <app-arrival
      retries="always"
      wayOut="/logout"
      [place]="place"
      [attempt]="redirectToADFSServer"
      [isAsking]="isSignedIn()"
    >
      <h1 role="status">{{ 'SSO Login Successful.' | translate }}</h1>
      <button class="btn btn--main btn--big btn--wide" id="btnSuccess" type="button" (click)="homePage()">
        {{ 'CONTINUETOHOMEPAGE' | translate }}
      </button>
    </app-arrival>
  `,
})
export class AdfsStart extends AppBaseComponent {
  private readonly _aDFSTokenService = inject(ADFSTokenService);
  private readonly adfs = inject(AdfsSignIn);
  private readonly firstPage = inject(FirstPage);
  private readonly outsidePage = inject(OutsidePage);
  private readonly platform = inject(Platform);

  readonly form = inject(DestroyRef);
  readonly place = { module: 'ADFS SSO', component: 'SSOINITIATION.component', step: 'initialize' };
  protected readonly isSignedIn = signal(false);

  protected readonly redirectToADFSServer = async (): Promise<string | undefined> => {
    if (!this._base.session(enAppSession.adfsHostURL)) return 'TOKENNOTFOUND';
    const url = webAddress(this._aDFSTokenService.getAuthorizeUrl());
    if (!url) return 'TOKENNOTFOUND';
    if (this.platform.isPhone) return this.redirectToADInMobile(url);
    // The way back leads to the sign-in screen: from this page it would lead here again.
    location.replace(url);
    return undefined;
  };

  private async redirectToADInMobile(url: string): Promise<string | undefined> {
    let returned: string | undefined;
    try {
      returned = await this.outsidePage.visit(url, (address) => this._aDFSTokenService.isReturn(address));
    } catch {
      return 'Error occured while opening the ADFS page';
    }
    if (!returned) return 'SSOCANCELLED';
    return this.adfs.signIn(returned, this, async () => {
      this.isSignedIn.set(true);
      return true;
    });
  }

  protected homePage(): void {
    void this.firstPage.redirectToModule();
  }
}
