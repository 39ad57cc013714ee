import { TestBed } from '@angular/core/testing';
import { PushKit, type PushKitNotification } from '../../../device';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { PushRegistration } from './pushregistration';
import { LoggedWorld } from './testing';

describe('PushRegistration', () => {
  const deviceInfo = 'v1/Communication/ActivateCommunicationDeviceInfo';
  let world: LoggedWorld;
  let open: (notification: PushKitNotification) => void;
  let kit: { start: PushKit['start']; userId: PushKit['userId'] };

  beforeEach(() => {
    vi.useFakeTimers();
    world = new LoggedWorld();
    kit = {
      start: async (_appId, _projectNumber, on) => void (open = on.opened),
      userId: () => Promise.resolve('player-1'),
    };
    TestBed.configureTestingModule({ providers: [world.providers, { provide: PushKit, useValue: kit }] });
    const store = TestBed.inject(EncryptedStorage);
    const settings = { rbtOneSignal: 'Yes', txtOneSignalAppID: 'app-1', txtGoogleProjectNumber: '99' };
    const switches = Object.entries(settings).map(([SwitchKey, SwitchValue]) => ({ SwitchKey, SwitchValue }));
    store.set(enAppSession.DomainObject, JSON.stringify([switches]));
    store.set(enAppSession.hasLoggedIn, true);
  });

  async function register() {
    await TestBed.inject(PushRegistration).initOneSignal();
    await vi.advanceTimersByTimeAsync(3000);
    return world.at(deviceInfo);
  }

  it('sends the phone’s offline files when an opened message asks for them', async () => {
    world.isPhone = true;
    expect(await register()).toMatchObject([{ PlayerId: 'player-1', Flag: 'LOGIN' }]);
    vi.stubGlobal('alert', () => undefined);
    world.files.set('courseList.json', '{"courses":[]}');
    world.files.set('localLogData.json', '[{"Action":"first"}]');
    open({ additionalData: { OfflineLoggedData: 'true', CourseData: 'true', LPData: 'false' } });
    await vi.advanceTimersByTimeAsync(10);
    expect(world.received.slice(1).map(({ path }) => /ModuleCode=(.*)/.exec(path)?.[1])).toEqual([
      'Vorode',
      'OfflineLog',
    ]);
  });

  it('hears each opened message once, however often the device is announced', async () => {
    world.isPhone = true;
    const start = vi.spyOn(kit, 'start');
    await register();
    await register();
    expect(start).toHaveBeenCalledOnce();
  });

  it('announces the device when the push service fails', async () => {
    world.isPhone = true;
    kit.start = () => Promise.reject(new Error('no service'));
    expect(await register()).toMatchObject([{ PlayerId: null }]);
  });

  it('announces a browser whose push kit never loads', async () => {
    expect(await register()).toMatchObject([{ PlayerId: null, Device_name: 'Web' }]);
  });

  it('announces a browser again once its learner allows notifications', async () => {
    let allow = (_isSubscribed: boolean) => undefined;
    const pageKit = {
      push: (step: () => void) => step(),
      init: () => undefined,
      showNativePrompt: () => undefined,
      isPushNotificationsEnabled: async () => false,
      getUserId: async () => 'player-2',
      on: (_event: string, handler: typeof allow) => (allow = handler),
    };
    vi.stubGlobal('OneSignal', pageKit);
    await register();
    allow(true);
    await vi.advanceTimersByTimeAsync(10);
    expect(world.at(deviceInfo)).toMatchObject([{ PlayerId: null }, { PlayerId: 'player-2', Flag: 'LOGIN' }]);
  });
});
