import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { AppBase } from '../../../appbase';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import type { LoginResponse } from '../../../model/loginresponse';
import { AuthService } from '../../authservice';
import { NO_MATCH } from './refusal';
import { refusalOf, textOf } from './replies';
import { SessionStart, type SignedIn } from './sessionstart';

/** How the server's logs name the place in which somebody signs in. */
export interface Place {
  readonly module: string;
  readonly component: string;
  readonly step: string;
}

type Way = Pick<SignedIn, 'form'> &
  Partial<Pick<SignedIn, 'password' | 'hashType' | 'onward' | 'section'>> & {
    readonly place: Place;
    /** Stands for replies that no learner can read. */
    readonly unknownText?: string;
  };

/** Signs in whom another system has named. The operations give what is in the way, as a text or its translation key. */
@Service()
export class NamedSignIn {
  private readonly _authService = inject(AuthService);
  private readonly _base = inject(AppBase);
  private readonly _translate = inject(TranslateService);
  private readonly sessionStart = inject(SessionStart);

  /** Only for an address or user code from a verified source: the server believes it. */
  signInLMS(emailID: string, way: Way): Promise<string | undefined> {
    const [apiId, apiSecretKey] = this.keys();
    return this.enter(this._authService.sSOLoginInMobile({ emailID }, apiId, apiSecretKey), way);
  }

  async enter(asked: Observable<LoginResponse | null>, way: Way): Promise<string | undefined> {
    const answer = await firstValueFrom(asked).catch((failure: unknown) => ({ failure }));
    if (answer && 'failure' in answer) return this.refuse('TECHNICALISSUE', way, textOf(answer.failure));
    if (!answer) return this.refuse('UNABLETOPROCESSREQUEST', way, this._translate.instant('SSOLOGINFAIL'));
    const refusal = refusalOf(answer);
    if (refusal?.text === NO_MATCH)
      return this.refuse(way.unknownText ?? answer.Message, way, answer.Message);
    if (refusal) return this.refuse(refusal.text, way, answer.Message, 'SUCCESS');
    const { form, password = 'SSO', hashType, onward, section } = way;
    const by = { form, password, userName: answer.UserCode, hashType, onward, section };
    return (await this.sessionStart.open(answer, by))?.text;
  }

  /** What unsigned calls name themselves by. */
  keys(): [apiId: string, apiSecretKey: string] {
    return [this._base.session(enAppSession.apiId), this._base.session(enAppSession.apiSecretKey)];
  }

  /** Tells the server why nobody was signed in, and gives the text back. */
  refuse(
    text: string,
    { place, section }: Pick<Way, 'place' | 'section'>,
    detail = String(this._translate.instant(text)),
    status: 'SUCCESS' | 'FAILED' = 'FAILED',
  ): string {
    this.sessionStart.log(detail, status, section);
    this.report(text, place);
    return text;
  }

  report(text: string, { module, component, step }: Place): void {
    const readable = String(this._translate.instant(text));
    this._base._globalErrorHandler.logError(readable, module, component, step, location.href);
  }
}
