import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { DeviceInfo } from '../../device';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession } from '../appsessionobjects/enappsession';
import { CommonService } from '../common/common';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import type { DeviceValidityStatus } from '../model/domain';
import { Events } from './events';
import { LoggingService } from './logging/loggingservice';
import { ModalService } from './modal';
import { MultiLingualService } from './multilingual';
import { sessionTimes, UserSessionService } from './usersession';

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

let phone: boolean;
let status: DeviceValidityStatus;
let sessions: UserSessionService;
let store: EncryptedStorage;
let happened: string[];

beforeEach(() => {
  vi.useFakeTimers();
  history.replaceState(null, '', '/b2b/vorode');
  phone = false;
  status = {};
  happened = [];
  TestBed.configureTestingModule({
    providers: [
      {
        provide: CommonService,
        useValue: {
          isMobile: () => phone,
          isElectron: () => false,
          DeviceDetails: () => undefined,
          checkDeviceValidity: () => of(status),
          guid: () => crypto.randomUUID(),
        },
      },
      { provide: DeviceInfo, useValue: {} },
      { provide: LoggingService, useValue: { initializeGoogleAnalytics: () => undefined } },
      {
        provide: ModalService,
        useValue: { error: (text: string) => happened.push(text), closed: () => Promise.resolve() },
      },
      { provide: MultiLingualService, useValue: { loaded: Promise.resolve(true) } },
      { provide: TranslateService, useValue: { instant: (key: string) => key } },
    ],
  });
  sessions = TestBed.inject(UserSessionService);
  store = TestBed.inject(EncryptedStorage);
  const events = TestBed.inject(Events);
  for (const name of ['signIn', 'logoutDevice', 'eraseUserofflineData', 'clearUserData'] as const) {
    events.subscribe(name, (...values: unknown[]) => happened.push([name, ...values].join(' ')));
  }
});

function signIn(ago = 0): void {
  const settings = [
    { SwitchKey: 'txtSessionTimeout', SwitchValue: '30' },
    { SwitchKey: 'txtRetentionPeriodForOfflineApp', SwitchValue: '10' },
  ];
  store.set(enAppSession.DomainObject, JSON.stringify([settings]));
  store.set(enAppSession.domainID, '41');
  store.set(enAppSession.UserAccountID, '7');
  store.set(enAppSession.hasLoggedIn, true);
  store.set(enAppSession.LastLoginDate, new Date(Date.now() - ago));
}

it.each([
  ['30', '10', { warning: 25 * MINUTE, end: 30 * MINUTE, retention: 10 }],
  ['3', '1', { warning: -2 * MINUTE, end: 3 * MINUTE, retention: 1 }],
  ['', '0', { warning: MINUTE, end: 2 * MINUTE, retention: 10 }],
  ['NA', '-', { warning: MINUTE, end: 2 * MINUTE, retention: 10 }],
])('reads a timeout of "%s" minutes and a retention of "%s" days', (timeout, days, times) => {
  expect(sessionTimes(timeout, days)).toEqual(times);
});

it.each([
  ['web', 24 * MINUTE, true],
  ['web', 31 * MINUTE, false],
  ['phone', 10 * DAY - 60 * MINUTE, true],
  ['phone', 10 * DAY + MINUTE, false],
])('on the %s a sign-in %i ms ago counts: %s', async (device, ago, counts) => {
  phone = device === 'phone';
  signIn(ago);
  expect(await sessions.initUserSession()).toBe(counts);
  await vi.advanceTimersByTimeAsync(1000);
  expect(happened).toEqual(counts ? ['signIn'] : []);
  expect(TestBed.inject(AppSessionObject).text(enAppSession.hasLoggedIn)).toBe(counts ? 'true' : '');
});

const deviceNotice = 'It seems that you have signed-in another device.';

it.each<[string, DeviceValidityStatus, string[]]>([
  ['web', { IsUserActive: 0, IsUserLock: 1, IsDeviceActive: 1 }, []],
  [
    'phone',
    { IsUserActive: 0, IsUserLock: 1, IsDeviceActive: 0 },
    ['Your Account is locked', 'eraseUserofflineData 41 7'],
  ],
  ['phone', { IsUserActive: '0', IsUserLock: '0' }, ['Your Account is deactivated', 'clearUserData 41 7']],
  ['web', { IsDeviceActive: '0', PasswordChangeDate: 'new' }, [deviceNotice, 'logoutDevice 41 7']],
  ['new device', { IsDeviceActive: 0 }, []],
  ['web', { PasswordChangeDate: 'old', DomainChangeDate: 'new' }, []],
  ['web', { PasswordChangeDate: 'new', DomainChangeDate: 'changed' }, ['SIGNINAGAIN', 'logoutDevice 41 7']],
])('on the %s answers %j', async (device, answer, expected) => {
  phone = device === 'phone';
  status = answer;
  signIn();
  if (device !== 'new device') store.set(enAppSession.isDeviceInfoSet, 'yes');
  store.set(enAppSession.PasswordChangeDate, 'old');
  store.set(enAppSession.DomainChangeDate, answer.DomainChangeDate === 'changed' ? 'old' : 'null');
  sessions.validateDeviceAndaccountStatus();
  await vi.advanceTimersByTimeAsync(1000);
  expect(happened).toEqual(expected);
  expect(sessions.isSingleDeviceMessageShown).toBe(expected.length > 0);
});

it('signs the link to the portal with a fresh token each time', async () => {
  signIn();
  store.set(enAppSession.UserCode, 'nadia');
  store.set(enAppSession.UserPassWord, 'quay');
  store.set(enAppSession.apiId, 'app');
  store.set(enAppSession.apiSecretKey, 'secret');
  store.set(enAppSession.domainUrl, 'https://learn.example');
  const links = [await sessions.getAutoLoginUrl(), await sessions.getAutoLoginUrl()].map(
    (link) => new URL(link!),
  );
  const [first, second] = links.map(({ searchParams }) => searchParams);
  expect(links[0].pathname + first.get('RequestedID')).toBe('/autologin.aspxNw==');
  // printf 'nadia:quay:41:app' | openssl dgst -sha256 -hmac secret -binary | base64
  expect(first.get('p')).toBe('l2hVpYv+SfsIW0xES6pnKs3hptVOwShVgugfmyBMNEg=');
  expect(second.get('p')).toBe(first.get('p'));
  expect(second.get('q')).not.toBe(first.get('q'));
});
