import { Component, DestroyRef, inject, input } from '@angular/core';
import { firstValueFrom, map, type Observable } from 'rxjs';
import { bytesOfBase64, textOfBytes } from '../../../../wire/base64';
import { AppBaseComponent } from '../../../appbase';
import type { LoginResponse } from '../../../model/loginresponse';
import { arrivalAddress, identifierIn } from '../../../pagescripts/arrival';
import { ADFSTokenService, type LmsSsoTokenReply } from '../../adfstokenservice';
import { AuthService } from '../../authservice';
import { FirstPage, isOutside } from '../signin/firstpage';
import { NamedSignIn } from '../signin/namedsignin';
import { folded } from '../signin/replies';
import { Arrival } from './arrival';
import type { FieldValueLoginResponse } from '../../registration';
import { sessionOfFields } from './fieldsession';

const ACCEPTED = 'User Login Successful.';

/** Another system hands somebody over, by an identifier that is good for one sign-in or by an employee code. */
@Component({
  selector: 'app-SSO-Login',
  imports: [Arrival],
  template: `<app-arrival [place]="place" [attempt]="signIn" />`,
})
export class SsoLogin extends AppBaseComponent {
  private readonly _aDFSTokenService = inject(ADFSTokenService);
  private readonly _authService = inject(AuthService);
  private readonly firstPage = inject(FirstPage);
  private readonly form = inject(DestroyRef);
  private readonly named = inject(NamedSignIn);

  /** The identifier, where the page was opened inside the application. */
  readonly ssoid = input<string>();

  protected readonly place = { module: 'SSO', component: 'SSOLogin.component', step: 'initialize' };

  protected readonly signIn = async (): Promise<string | undefined> => {
    const address = arrivalAddress();
    const value = (name: string) => this._base._commonService.getQueryStringValue(name, address);
    const page = textOfBase64(value('retunURL'));
    if (isOutside(page)) return this.refuse('LINKLEADSELSEWHERE');

    let uniqueID = this.ssoid() ?? identifierIn(address, 2);
    if (value('encResponse') || value('empcode')) {
      const employeeCode = value('encResponse')
        ? this.open(value('encResponse'))
        : textOfBase64(value('empcode'));
      const reply = employeeCode && (await this.generateTokenAndAuthenticateUser(employeeCode));
      if (!reply) return this.refuse('SSOLOGINFAIL');
      if (reply.responseData === 'Error') return this.refuse(reply.responseMessge);
      uniqueID = identifierIn(reply.responseData, 4);
    }
    if (!uniqueID) return this.refuse('TOKENNOTFOUND');

    this._base._loggingService.initializeGoogleAnalytics();
    const isAdministration = address.startsWith('/b2cadminsso');
    return this.named.enter(await this.initialize(uniqueID), {
      form: this.form,
      place: this.place,
      hashType: await this._base._appSessionObject.settingValue('rbtEncryptionTechnique'),
      unknownText: 'SSOLOGINFAIL',
      onward: () => {
        if (isAdministration) return openAdministration();
        return page ? this.openPage(page) : this.firstPage.redirectToModule();
      },
    });
  };

  /** Portals name a page as screens do, or by its address. */
  private openPage(page: string): Promise<boolean> {
    const { pathname, searchParams } = new URL(page, location.origin);
    const segments = pathname.split('/').filter(Boolean);
    return this._base._navigation.navigate(segments, Object.fromEntries(searchParams));
  }

  /** The organisation's settings name the server's generation, and with it the form of the reply. */
  private async initialize(uniqueID: string): Promise<Observable<LoginResponse | null>> {
    const generation = await this._base._appSessionObject.settingValue('rbtAppRedirectVersion');
    const reply: Observable<LoginResponse | null> = ['V8', 'V9'].includes(generation.toUpperCase())
      ? this._authService.sSOLogin({ uniqueID })
      : this._authService
          .v10_ssoLogin<FieldValueLoginResponse>({ uniqueID })
          .pipe(map((fields) => fields && sessionOfFields(fields)));
    return reply.pipe(map(withKnownMessage));
  }

  /** The academy's server turns an employee code into an identifier, with a token that it gives out for that. */
  private async generateTokenAndAuthenticateUser(employeeCode: string): Promise<LmsSsoTokenReply> {
    const token = await firstValueFrom(this._aDFSTokenService.getLMSSSOToken());
    if (token.responseData === 'Error') return token;
    return firstValueFrom(this._aDFSTokenService.validateLMSSSOToken(token.responseData, employeeCode));
  }

  private open(ciphered: string): string {
    const key = this._base._appSessionObject.sessionFieldKey();
    return this._base._encryptedStorage.clientServerDecrypt(ciphered, key);
  }

  private refuse(text: string): string {
    return this.named.refuse(text, { place: this.place });
  }
}

/** Servers of different ages say it differently. */
function withKnownMessage(reply: LoginResponse | null): LoginResponse | null {
  const isAccepted = ['login', folded(ACCEPTED)].includes(folded(String(reply?.Message)));
  return reply && isAccepted ? { ...reply, Message: ACCEPTED } : reply;
}

/** The administration belongs to the organisation's web portal. */
async function openAdministration(): Promise<boolean> {
  location.href = '/admin/admin_home.aspx';
  return true;
}

/** Outside text: what is no Base64 counts as nothing. */
function textOfBase64(text: string): string {
  try {
    return textOfBytes(bytesOfBase64(text));
  } catch {
    return '';
  }
}
