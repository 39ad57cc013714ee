import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { PushMessages, type PushMessage } from '../../device';
import { MultiTenancy } from '../appservices/multitenancy';
import { NavigationService } from '../appservices/navigation';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { PushedMessages } from './pushedmessages';

let push: (message: PushMessage) => void;
let visited: string[][];
let notifications: PushedMessages;
let http: HttpTestingController;

beforeEach(() => {
  visited = [];
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      {
        provide: PushMessages,
        useValue: {
          onMessage: (handler: typeof push) => (push = handler),
          askPermission: () => Promise.resolve(),
        },
      },
      { provide: MultiTenancy, useValue: { currentDomainModel: 'b2b' } },
      { provide: NavigationService, useValue: { navigate: async (to: string[]) => visited.push(to) } },
    ],
  });
  notifications = TestBed.inject(PushedMessages);
  http = TestBed.inject(HttpTestingController);
  void notifications.listen();
});

const payload = (screen?: string) => JSON.stringify({ messageId: 'm1', screen });
const background = { tap: 'background' };

it.each<[Partial<PushMessage>, { shown: number; isOpen: boolean; tracked: number; visits: number }]>([
  [{ customPayload: payload('vorode') }, { shown: 1, isOpen: true, tracked: 0, visits: 0 }],
  [
    { customPayload: payload('vorode'), ...background },
    { shown: 0, isOpen: false, tracked: 1, visits: 1 },
  ],
  [
    { customPayload: payload('vorode'), show_notification: 'true' },
    { shown: 0, isOpen: false, tracked: 1, visits: 1 },
  ],
  [{ customPayload: payload() }, { shown: 1, isOpen: true, tracked: 1, visits: 0 }],
  [{ customPayload: payload('undefined') }, { shown: 1, isOpen: true, tracked: 1, visits: 0 }],
  [
    { customPayload: '{broken', ...background },
    { shown: 1, isOpen: true, tracked: 0, visits: 0 },
  ],
  [{}, { shown: 1, isOpen: true, tracked: 0, visits: 0 }],
])('receives %j', async (message, expected) => {
  push({ messageType: 'data', text: 'A new course waits for you', ...message });
  await Promise.resolve();
  const tracked = http.match(({ url }) => url.endsWith('/engage/mobile/trackNotification')).length;
  const shown = notifications.notificationarray().length;
  expect({ shown, isOpen: notifications.isOpen(), tracked, visits: visited.length }).toEqual(expected);
});

it('leads to the screen though the counting service is down, and hides identifiers in the address', async () => {
  push({ messageType: 'notification', text: 'Next step', customPayload: payload('learningpath') });
  const [{ payload: path }] = notifications.notificationarray();
  if (notifications.isScreen(path)) await notifications.pageredirectionbyNotification(path);
  http.expectOne(() => true).error(new ProgressEvent('error'));
  expect(visited).toEqual([['b2b', 'clearhistory'], ['learningpath']]);

  push({ messageType: 'notification', customPayload: payload('/vorode/4711'), ...background });
  await Promise.resolve();
  const [module, token] = visited[2];
  expect([module, TestBed.inject(EncryptedStorage).decrypt(token)]).toEqual(['vorode', '4711']);
});
