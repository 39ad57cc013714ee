import { Component, inject, Service } from '@angular/core';
import { ApiService } from './api/apiservice';
import { AlertService } from './appservices/alert';
import { BreadCrumbService } from './appservices/breadcrumb';
import { LoggingService } from './appservices/logging/loggingservice';
import { ModalService } from './appservices/modal';
import { NavigationService } from './appservices/navigation';
import { AppSessionObject } from './appsessionobjects/appsessionobject';
import { enAppSession } from './appsessionobjects/enappsession';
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

  /** "http://" or "https://", as the tenant wants it. */
  get domainProtoCol(): string {
    return this._appSessionObject.text(enAppSession.domainProtoCol);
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
