import { TestBed } from '@angular/core/testing';
import { PhoneTracker, Platform } from '../../../device';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { AnalyticsService } from './analytics';
import type { EventTexts } from './eventlog';
import { LoggedWorld } from './testing';

const event: EventTexts = ['SIGNIN', 'LOGIN PAGE', 'BUTTON', 'Signed in', '', 'SUCCESS'];

describe('AnalyticsService', () => {
  let world: LoggedWorld;
  let calls: unknown[][];

  /** Notes what the outside services hear of. */
  const ear =
    (name: string) =>
    (...values: unknown[]) =>
      Promise.resolve(void calls.push([name, ...values]));

  function start(settings: Record<string, string>, userCode = 'mira.holt') {
    const switches = Object.entries(settings).map(([SwitchKey, SwitchValue]) => ({ SwitchKey, SwitchValue }));
    TestBed.inject(EncryptedStorage).set(enAppSession.DomainObject, JSON.stringify([switches]));
    TestBed.inject(EncryptedStorage).set(enAppSession.UserCode, userCode);
    return TestBed.inject(AnalyticsService);
  }

  beforeEach(() => {
    vi.useFakeTimers();
    calls = [];
    world = new LoggedWorld();
    const tracker = Object.fromEntries(
      ['start', 'screen', 'user', 'event', 'timing'].map((name) => [name, ear(name)]),
    );
    TestBed.configureTestingModule({
      providers: [
        world.providers,
        { provide: Platform, useValue: { system: 'android', ready: () => Promise.resolve() } },
        { provide: PhoneTracker, useValue: tracker },
      ],
    });
    for (const name of ['ganalytics', 'sendDataToMatomo', 'loadGTMScript']) vi.stubGlobal(name, ear(name));
    vi.stubGlobal('dataLayer', { push: ear('dataLayer') });
  });

  it.each([
    ['nothing for a tenant without analytics', {}, []],
    ['nothing for settings that say no', { txtGoogleTrackingID: 'NA', txtGoogleTagManagerID: '-' }, []],
    [
      'nothing for a web tracker that is not exactly switched on',
      { rbtMatomoAnalytics: 'yes', txtMatomoSiteID: '4' },
      [],
    ],
    [
      'the web tracker',
      { rbtMatomoAnalytics: 'Yes', txtMatomoSiteID: '4' },
      [['sendDataToMatomo', 'mira.holt', 'SIGNIN', 'Signed in', 'LOGIN PAGE', 'SUCCESS', 'Android']],
    ],
    [
      'the tag manager, without what is the event log’s own',
      { txtGoogleTagManagerID: 'TAG-1' },
      [['dataLayer', { event: 'event_home', platform: 'Android' }]],
    ],
  ])('tells of an event: %s', async (_, settings, expected) => {
    const record = { event: 'event_home', message: 'm', module: 'Home', comments: '' };
    expect(await start(settings).setGoogleAnalyticsEventLog(event, record)).toBe(true);
    await vi.runAllTimersAsync();
    expect(calls).toEqual(expected);
  });

  it('uses the phone’s own tracker in the phone app', async () => {
    world.isPhone = true;
    await start({ txtGoogleTrackingID: 'T-1' }).setGoogleAnalyticsEventLog(event);
    await vi.runAllTimersAsync();
    expect(calls).toEqual([
      ['start', 'T-1'],
      ['user', 'mira.holt'],
      ['event', 'SIGNIN', 'BUTTON', 'LOGIN PAGE'],
      ['timing', 'SIGNIN', 5000, 'LaunchTime Interval1', 'LaunchTime Interval2'],
    ]);
  });
});
