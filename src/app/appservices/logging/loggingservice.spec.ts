import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { ApiService } from '../../api/apiservice';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { deviceSpec } from '../../pagescripts/devicespec';
import { Events } from '../events';
import { EventCodes } from './eventcodes';
import type { EventLogRecord, EventTexts } from './eventlog';
import { LoggingService } from './loggingservice';
import { PageCodes } from './pagecodes';
import { LoggedWorld } from './testing';

const queue = 'localLogData.json';
const action = (name: string): EventTexts => ['VORODE', 'VORODE', name, 'Course opened', '', 'SUCCESS'];
const passing = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);

describe('LoggingService', () => {
  let world: LoggedWorld;
  let logging: LoggingService;
  let store: EncryptedStorage;

  beforeEach(() => {
    vi.useFakeTimers();
    world = new LoggedWorld();
    TestBed.configureTestingModule({ providers: world.providers });
    store = TestBed.inject(EncryptedStorage);
    store.set(enAppSession.apiSecretKey, 'harbour-tenant-secret');
    store.set(enAppSession.domainID, '7');
    store.set(enAppSession.UserCode, 'mira.holt');
    store.set(enAppSession.id, '1201');
    store.set(enAppSession.hasLoggedIn, true);
    logging = TestBed.inject(LoggingService);
  });

  const opened = (cipherText: string) =>
    store.clientServerDecrypt(cipherText, TestBed.inject(AppSessionObject).sessionFieldKey());
  const waiting = () =>
    (JSON.parse(world.files.get(queue) ?? '[]') as EventLogRecord[]).map((row) => row.Action);
  const arrived = () => world.at<EventLogRecord>('Admin/Logging').map((record) => record.Action);

  describe('event logs', () => {
    it('wait on a phone without connection and arrive once when it returns', async () => {
      Object.assign(world, { isPhone: true, isOnline: false });
      for (const name of ['first', 'second', 'third']) logging.setEventlog(...action(name));
      await passing(2000);
      expect(waiting()).toEqual(['first', 'second', 'third']);

      world.isOnline = true;
      world.refuses = (_, body) => (body as EventLogRecord).Action === 'second';
      TestBed.inject(Events).publish('network:online');
      logging.setEventlog(...action('meanwhile'));
      await expect(logging.setEventLogFromLocaljsonToServer()).rejects.toBe(
        'all offline logs post to server',
      );
      expect(waiting()).toEqual(['second']);

      world.refuses = () => false;
      await expect(logging.setEventLogFromLocaljsonToServer()).resolves.toBe(
        'all offline logs post to server',
      );
      await passing(2000);
      expect(waiting()).toEqual([]);
      expect(arrived()).toEqual(['first', 'third', 'second', 'meanwhile']);
      expect(world.at<object>('Admin/Logging')[0]).not.toHaveProperty('IsSyn');
    });

    it.each([
      ['fails', () => Promise.reject(new Error('blocked'))],
      ['is answered with nothing', async () => null],
      ['is answered with something else', async () => 'blocked'],
    ])('are not lost when the address look-up %s, and look only once', async (_case, lookUp) => {
      world.lookUp = lookUp;
      logging.setEventlog(...action('first'));
      logging.setEventlog(...action('second'));
      await passing(2000);
      logging.setEventlog(...action('third'));
      await passing(2000);
      expect(arrived()).toEqual(['first', 'second', 'third']);
      expect(world.lookUps).toBe(1);
    });

    it('tell who did it, even when the learner signs out in the same moment', async () => {
      logging.setEventlog(...action('sign-out'));
      store.clear('sign-out');
      await passing(2000);
      const [record] = world.at<EventLogRecord>('Admin/Logging');
      expect(record).toMatchObject({ UserCode: 'mira.holt', CurrentDomainID: '7', CurrentBrowser: 'chrome' });
      expect(atob(atob(atob(record.ClientIPAddress)))).toBe('203.0.113.7');
    });
  });

  describe('the way through the app', () => {
    type Page = { SessionDetailID: string; PageID: string; PageSession_ID: string };
    type Transition = { PageSessionID: string; PreviousPageSessionID: string };
    const pages = () => world.at<Page>('v2/Log/SavePageSession');
    const transitions = () => world.at<Transition>('v2/Log/SavePageTransition');
    const open = async (pageCode: string) => {
      logging.savePageSession(pageCode);
      await passing(100);
    };

    it('links each page to the one before, within one sign-in only', async () => {
      await Promise.all([logging.saveSession(true), open(PageCodes.PG_B2B_USER_LOGIN)]);
      await open(PageCodes.PG_B2B_USER_VORODE_VORODETOPIC);
      const [login, topics] = pages();
      expect(world.at('v2/Log/SaveSession')).toHaveLength(1);
      expect(opened(topics.PageID)).toBe('PG_B2B_USER_VORODE_VORODETOPIC');
      expect(opened(topics.SessionDetailID)).toMatch(/^\d{13}[\da-f-]{36}$/);
      expect(transitions()).toEqual([
        {
          SessionDetailID: login.SessionDetailID,
          PageSessionID: topics.PageSession_ID,
          PreviousPageSessionID: login.PageSession_ID,
        },
      ]);

      logging.SendActivityData(
        PageCodes.PG_B2B_USER_VORODE_VORODETOPIC,
        'Click',
        'course',
        'button',
        '',
        'Apply',
      );
      await passing(0);
      const [activity] = world.at<Record<string, string>>('v2/Log/SaveActivity');
      expect(activity['PageSession_ID']).toBe(login.PageSession_ID); // the page that was left
      expect(opened(activity['NewValue'])).toBe('Apply');

      store.remove(enAppSession.logginSessionID); // as a sign-out does
      await logging.saveSession(true);
      await open(PageCodes.PG_B2B_USER_LOGIN);
      expect(transitions()).toHaveLength(1);
      expect(pages()[2].SessionDetailID).not.toBe(login.SessionDetailID);
    });

    it('keeps the log session of a forced call, and tells its caller when there is none', async () => {
      world.refuses = () => true;
      await expect(logging.saveSession(true)).rejects.toBeNull();
      world.refuses = () => false;
      const session = await logging.saveSession();
      expect(await logging.saveSession(true)).toBe(session);
      expect(world.at('v2/Log/SaveSession')).toMatchObject([
        { SessionDetail_ID: session },
        { SessionDetail_ID: session },
      ]);
    });

    it('gives a learner a log session of their own while the visitor’s is still on its way', async () => {
      store.set(enAppSession.UserCode, '');
      const visitor = logging.saveSession();
      store.set(enAppSession.UserCode, 'mira.holt');
      const learner = await logging.saveSession(true);
      expect(await visitor).not.toBe(learner);
      expect(await logging.saveSession()).toBe(learner);
      const sessions = world.at<Record<string, string>>('v2/Log/SaveSession');
      expect(sessions.map(({ Username }) => opened(Username))).toEqual(['', 'mira.holt']);
    });

    it('names the learner in events that concern nobody else', async () => {
      const event = EventCodes.EHK_ADMIN_WORKFLOWMANAGEMENT_ESCALATION_GETSTATICTOCCBCCKEYS;
      logging.triggerEvent(PageCodes.PG_B2C_USER_HOME_SLIDER, event, 'Success', '', 'Vorode', '', false, [1]);
      await passing(0);
      expect(world.at('v2/Log/TriggerEvent')).toEqual([
        {
          PageSessionID: 'PG_B2C_USER_HOME_SLIDER ',
          EventStatus: 'Success',
          Event_Identifier: 'EHK_ADMIN_WORKFLOWMANAGEMENT_GETSTATICTOCCBCCKEYS',
          TriggerBy_User: '1201',
          TriggerFor_User: '1201',
          TriggerOn_Object: 'Vorode',
          IsTransactionalLog: false,
          Response: [1],
          Extras: '',
          loggedInUserCode: 'mira.holt',
          Domain_ID: '7',
        },
      ]);
    });
  });

  describe('the device', () => {
    it('is announced once for a sign-in, again when it is left, and always as it is by then', async () => {
      const posts: { readonly body: unknown; readonly answer: Subject<never> }[] = [];
      vi.spyOn(TestBed.inject(ApiService), 'post').mockImplementation((_path, body) => {
        const answer = new Subject<never>();
        posts.push({ body, answer });
        return answer;
      });
      const login = async () => {
        logging.setDeviceInfo('LOGIN');
        await passing(10);
      };
      const answer = async (at: number) => {
        posts[at].answer.complete();
        await passing(10);
      };
      await login();
      store.set(enAppSession.playerId, 'player-1');
      await login();
      expect(posts).toHaveLength(1);
      await answer(0);
      logging.setDeviceInfo('logout');
      store.set(enAppSession.LastLoginDate, 'an hour later');
      await login();
      await answer(1);
      await answer(3);
      await login();
      expect(posts.map(({ body }) => body)).toMatchObject([
        {
          Flag: 'LOGIN',
          User_Id: '1201',
          Device_name: 'Web',
          PlayerId: null,
          Device_UdId: `${deviceSpec.browser}12017${deviceSpec.osVersion}`,
        },
        { Flag: 'LOGIN', PlayerId: 'player-1' },
        { Flag: 'logout', User_Id: '1201', Ref_Domain_Id: '7' },
        { Flag: 'LOGIN' },
      ]);
    });

    it('is retried three times in a run', async () => {
      let attempts = 0;
      world.refuses = () => !!++attempts;
      logging.setDeviceInfo('LOGIN');
      await passing(100);
      expect(attempts).toBe(4);
      logging.setDeviceInfo('LOGIN');
      await passing(100);
      expect(attempts).toBe(5);
    });
  });
});
