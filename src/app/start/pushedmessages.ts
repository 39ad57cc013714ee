import { HttpClient } from '@angular/common/http';
import { inject, Service, signal } from '@angular/core';
import { PushMessages, type PushMessage } from '../../device';
import { environment } from '../../environments/environment';
import { MultiTenancy } from '../appservices/multitenancy';
import { NavigationService } from '../appservices/navigation';
import { kept } from '../appsessionobjects/kept';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';

interface Payload {
  readonly messageId?: string;
  /** A route, its segments divided by "/". */
  readonly screen?: string;
}

export interface Notification {
  readonly text: string;
  readonly payload: Payload | undefined;
}

/** Messages pushed to a phone: shown in a dialog, or followed to their screen when the learner tapped them. */
@Service()
export class PushedMessages {
  private readonly _encryptedStorage = inject(EncryptedStorage);
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly _navigation = inject(NavigationService);
  private readonly http = inject(HttpClient);
  private readonly push = inject(PushMessages);

  readonly notificationarray = signal<readonly Notification[]>([]);
  readonly isOpen = signal(false);

  async listen(): Promise<void> {
    this.push.onMessage((message) => this.receive(message));
    await this.push.askPermission().then(
      () => console.info('Permission was granted'),
      () => console.info('Permission was denied'),
    );
  }

  private receive(message: PushMessage): void {
    if (message.messageType !== 'notification' && message.messageType !== 'data') return;
    const notification = { text: message.text ?? '', payload: payloadOf(message.customPayload) };
    this.notificationarray.update((shown) => [...shown, notification]);
    this.trackNotification(notification, message);
  }

  private trackNotification({ payload }: Notification, { tap, show_notification }: PushMessage): void {
    const isFollowed = !!payload && (tap ? tap === 'background' : show_notification === 'true');
    if (!isFollowed) this.isOpen.set(true);
    // A message with a screen counts as read when the learner goes there.
    if (payload && (isFollowed || !this.isScreen(payload))) this.track(payload);
    if (isFollowed && this.isScreen(payload)) void this.follow(payload.screen);
  }

  isScreen(payload: Payload | undefined): payload is Payload & { readonly screen: string } {
    return !['', 'null', 'undefined'].includes(String(payload?.screen ?? '').trim());
  }

  async pageredirectionbyNotification(payload: Payload & { readonly screen: string }): Promise<void> {
    this.track(payload);
    if (payload.screen === 'learningpath') {
      await this._navigation.navigate([this._multiTenancy.currentDomainModel, 'clearhistory']);
    }
    await this.follow(payload.screen);
  }

  clearnotification(): void {
    this.notificationarray.set([]);
    this.isOpen.set(false);
  }

  private async follow(screen: string): Promise<void> {
    const segments = screen
      .split('/')
      .filter(Boolean)
      .map((segment) => (Number.isNaN(Number(segment)) ? segment : this._encryptedStorage.encrypt(segment)));
    kept.set('notificationURL', segments.join(','));
    this.clearnotification();
    await this._navigation.navigate(segments);
  }

  /** Tells the outside service that counts who reads its messages. The learner never waits for it. */
  private track({ messageId = '' }: Payload): void {
    const body = new URLSearchParams({ authKey: environment.engagementKey, messageId });
    const headers = { 'content-type': 'application/x-www-form-urlencoded', 'cache-control': 'no-cache' };
    this.http
      .post(`${environment.engagementUrl}/engage/mobile/trackNotification`, body.toString(), {
        headers,
        responseType: 'text',
      })
      .subscribe({ error: (error) => console.error('error while sending trackNotification', error) });
  }
}

/** Outside text: what is no sound JSON counts as a message without a screen. */
function payloadOf(text: string | undefined): Payload | undefined {
  try {
    const payload: unknown = JSON.parse(text || 'null');
    return payload && typeof payload === 'object' ? payload : undefined;
  } catch {
    return undefined;
  }
}
