import { Service } from '@angular/core';
import type { TranslateService } from '@ngx-translate/core';

/** Whom the device check is about. */
export type AccountEventRecord = [domainId: string, accountId: string];

/** Every event of the app with the values that its handlers get. */
export interface AppEvents {
  afterDownloadFile: [];
  changeLanguage: [change: LanguageChange];
  checkForThirdParty: [partnerName: string];
  clearUserData: AccountEventRecord | [];
  domainLoaded: [domainId: string];
  eraseUserofflineData: AccountEventRecord;
  logoutDevice: AccountEventRecord;
  'network:offline': [];
  'network:online': [];
  'serach:backbutton': [];
  signIn: [];
  signOut: [];
  switchDomainModel: [model: string];
  switchProtocol: [protocol: 'http:' | 'https:'];
}

export interface LanguageChange {
  readonly lngcode: string;
  readonly translate: TranslateService;
}

type Handler<K extends keyof AppEvents> = (...values: AppEvents[K]) => void;

interface Subscription {
  readonly handler: unknown;
  readonly owner: object | undefined;
}

/** The app-wide bus. Handlers run in the order of subscription, before `publish` returns. */
@Service()
export class Events {
  private readonly subscriptions = new Map<keyof AppEvents, readonly Subscription[]>();
  /** Whoever clears the phone may listen only later, on a slow start. */
  private toClear?: AppEvents['clearUserData'];

  publish<K extends keyof AppEvents>(name: K, ...values: AppEvents[K]): void {
    const subscriptions = this.subscriptions.get(name) ?? [];
    if (name === 'clearUserData' && !subscriptions.length)
      this.toClear = values as AppEvents['clearUserData'];
    for (const { handler } of subscriptions) (handler as Handler<K>)(...values);
  }

  /**
   * A screen that is built again passes itself as `owner`: its handlers then take the place of
   * those that an earlier instance of the same class left behind.
   */
  subscribe<K extends keyof AppEvents>(name: K, handler: Handler<K>, owner?: object): void {
    const others = (this.subscriptions.get(name) ?? []).filter(
      (other) => !owner || other.owner === owner || other.owner?.constructor !== owner.constructor,
    );
    this.subscriptions.set(name, [...others, { handler, owner }]);
    if (name !== 'clearUserData' || !this.toClear) return;
    const values = this.toClear;
    this.toClear = undefined;
    this.publish('clearUserData', ...values);
  }

  unsubscribe<K extends keyof AppEvents>(name: K, handler: Handler<K>): void {
    const left = this.subscriptions.get(name)?.filter((other) => other.handler !== handler);
    this.subscriptions.set(name, left ?? []);
  }
}
