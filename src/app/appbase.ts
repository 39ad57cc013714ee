import { Component, inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ApiService } from './api/apiservice';
import { AlertService } from './appservices/alert';
import { BreadCrumbService } from './appservices/breadcrumb';
import { LoggingService } from './appservices/logging/loggingservice';
import { ModalService } from './appservices/modal';
import { NavigationService } from './appservices/navigation';
import { AppSessionObject } from './appsessionobjects/appsessionobject';
import { enAppSession, type SessionKey } from './appsessionobjects/enappsession';
import { CommonService } from './common/common';
import { EncryptedStorage } from './encryptedstorage/encryptedstorage';
import { GlobalErrorHandler } from './errorhandler/globalerrorhandler';

/** What every screen needs. */
@Service()
export class AppBase {
  readonly _appSessionObject = inject(AppSessionObject);
  readonly _commonService = inject(CommonService);
  readonly _encryptedStorage = inject(EncryptedStorage);
  readonly _navigation = inject(NavigationService);
  readonly _alertService = inject(AlertService);
  readonly _modalService = inject(ModalService);
  readonly _globalErrorHandler = inject(GlobalErrorHandler);
  readonly _breadCrumbService = inject(BreadCrumbService);
  readonly _loggingService = inject(LoggingService);
  private readonly translate = inject(TranslateService);

  /** "http://" or "https://", as the tenant wants it. */
  get domainProtoCol(): string {
    return this.session(enAppSession.domainProtoCol);
  }

  get domainId(): string {
    return this.session(enAppSession.domainID);
  }

  /** A value of the session as text; empty when it holds none. */
  session(key: SessionKey): string {
    return this._appSessionObject.text(key);
  }

  /** Tells the server's event log what the learner did. All but the detail are translation keys. */
  log(
    type: string,
    section: string,
    action: string,
    message: string,
    detail = '',
    alert = 'CLICKEDSUCCESSFUL',
  ): void {
    const text = (key: string) => String(this.translate.instant(key));
    this._loggingService.setEventlog(
      text(type),
      text(section),
      text(action),
      text(message) + (detail && `: ${detail}`),
      text(alert),
      text('SUCCESS'),
    );
  }
}

/** What every data service needs. */
@Service()
export class BaseServiceHelper {
  readonly _apiService = inject(ApiService);
  readonly _appSessionObject = inject(AppSessionObject);
  readonly _commonService = inject(CommonService);
  readonly _encryptedStorage = inject(EncryptedStorage);
}

/** Base of the screens. */
@Component({ selector: 'app-base-component', template: '' })
export class AppBaseComponent {
  protected readonly _base = inject(AppBase);
}

/** Base of the data services. */
export abstract class AppBaseService {
  protected readonly _baseServiceHelper = inject(BaseServiceHelper);
}
