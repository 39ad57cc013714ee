import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { environment } from '../../../environments/environment';
import { escapedMarkup } from '../../../wire/escapes';
import * as ApiConstant from '../../api/apiconstant';
import { ApiService } from '../../api/apiservice';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';

/**
 * Results that the server has read and does not take, as after a course or a test was withdrawn. They wait on, since no
 * answer alone ends what a learner did. She reads whose results they are, and the support team hears of each once.
 */
@Service()
export class RefusedResults {
  private readonly api = inject(ApiService);
  private readonly session = inject(AppSessionObject);
  /** The courses and tests of the last pass. */
  readonly names = new Set<string>();

  /** Follows a result on its way, and hands the outcome on. */
  async follow<T>(name: string, sending: Promise<T>): Promise<T> {
    try {
      return await sending;
    } catch (failure) {
      if (failure instanceof HttpErrorResponse && REFUSALS.includes(failure.status)) {
        this.names.add(name);
        await this.tellSupport(name, failure).catch((error: unknown) => console.error(error));
      }
      throw failure;
    }
  }

  private async tellSupport(name: string, { status, url }: HttpErrorResponse): Promise<void> {
    const text = (key: keyof typeof enAppSession) => this.session.text(enAppSession[key]);
    const told = JSON.parse(kept.get('ReportedResults') ?? '[]') as string[];
    const result = `${text('UserAccountID')}/${name}`;
    if (told.includes(result)) return;
    const facts = [
      `Version = ${environment.version}`,
      `UserCode = ${text('UserCode')}`,
      `Course or test = ${name}`,
      `API Error = ${status} ${url}`,
    ];
    const request = {
      domainID: Number(text('domainID')),
      subject: 'A result is refused',
      messageDescription: facts.map((fact) => `${escapedMarkup(fact)}<br>`).join(''),
      domainAbbrevation: text('domainUrl'),
      moduleName: 'Vorode',
      logType: 'Error',
      errorSeverity: 'CRITICAL',
    };
    await firstValueFrom(this.api.post(ApiConstant.generic.sendExceptionAsEmail, request));
    kept.set('ReportedResults', JSON.stringify([...told, result]));
  }
}

/** Anything else may pass: an outage, an old sign-in. */
const REFUSALS = [400, 404, 409, 410, 413, 422];
