import { DOCUMENT, inject, Injector, Service, type ErrorHandler } from '@angular/core';
import { environment } from '../../environments/environment';
import { percentDecoded } from '../../wire/escapes';
import { Events } from '../appservices/events';
import { LoggingService } from '../appservices/logging/loggingservice';
import { kept } from '../appsessionobjects/kept';
import { CommonService } from '../common/common';
import { isPage, pageKind } from '../pagekind';

/** Takes the errors that nobody caught, and reports those that somebody did. */
@Service()
export class GlobalErrorHandler implements ErrorHandler {
  /** Services are asked for when they are needed: the error may be that one of them cannot be made. */
  private readonly injector = inject(Injector);
  private readonly page = inject(DOCUMENT);

  /** An address that no route accepts may name a partner of the tenant. */
  handleError(error: unknown): void {
    console.error(error);
    const segment = /Cannot match any routes. URL Segment.*?'(.*?)'/.exec(detailsOf(error).message)?.[1];
    if (segment === undefined) return;
    kept.set('tp', segment);
    if (environment.partnerHosts.some((host) => this.page.location.hostname.includes(host))) {
      const partner = encodeURIComponent(percentDecoded(segment));
      this.page.location.assign(`/thirdpartylogin.aspx?usergroup=${partner}`);
    } else {
      setTimeout(() => this.injector.get(Events).publish('checkForThirdParty', segment));
    }
  }

  /** Sends a caught failure to the server's event log. */
  logError(error: unknown, module: string, component: string, functionName: string, location: string): void {
    if (pageKind().launch || isPage(['redirect', 'sso'])) return;
    const common = this.injector.get(CommonService);
    const details = detailsOf(error);
    const message = withoutQueries(details.message);
    this.injector
      .get(LoggingService)
      .setEventlog(component, module, functionName, message, details.stack, 'exception');
    console.error({
      error: details.stack ? error : message,
      module,
      component,
      functionName,
      isMobile: common.isMobile(),
      device: common.DeviceDetails(),
      location,
    });
  }
}

/** Callers report texts as well as errors. */
function detailsOf(error: unknown): { message: string; stack: string } {
  const { message, stack } = Object(error) as Partial<Error>;
  return { message: String(message ?? error ?? ''), stack: stack ?? '' };
}

/** A failed request names its address, and the query may hold a password or a token. */
function withoutQueries(text: string): string {
  return text.replace(/(\/\S*?)\?\S*?(?=:?(\s|$))/g, '$1');
}
