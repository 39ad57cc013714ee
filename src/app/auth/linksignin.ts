import { inject, injectAsync, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { LinkSignIn } from '../appservices/linksignin';
import { MultiTenancy } from '../appservices/multitenancy';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { GlobalErrorHandler } from '../errorhandler/globalerrorhandler';

@Service()
export class AuthLinkSignIn extends LinkSignIn {
  private readonly authService = injectAsync(() => import('./authservice').then((file) => file.AuthService));
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly session = inject(AppSessionObject);
  private readonly store = inject(EncryptedStorage);
  private readonly _globalErrorHandler = inject(GlobalErrorHandler);

  async signIn(token: string): Promise<void> {
    await this._multiTenancy.initMultiTenancy('');
    // User code, password, domain and account. Only the password may hold a colon itself.
    const [userCode, ...rest] = this.store.decrypt(token).split(':');
    const [domainId = ''] = rest.splice(-2);
    const password = rest.join(':');
    try {
      const isAdvanced = (await this.session.settingValue('rbtAPIRequestMode')) === 'Advance';
      const auth = await this.authService();
      const request = auth.login(userCode, password, domainId, 'false', isAdvanced);
      const reply = await firstValueFrom(request);
      if (reply.Message !== 'User Login Successful.') return;
      await auth.setUserSession(reply, password, false, userCode);
    } catch (error) {
      this._globalErrorHandler.logError(
        error,
        'Assessment',
        'launchAssessment',
        'decryptSessionAndAssignToStorage()',
        location.href,
      );
    }
  }
}
