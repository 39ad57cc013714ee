/*
 * Tests CommonService and AppVersion through TestBed, with the platform, the network and HTTP
 * replaced. Each test calls start() first, because it empties the storage and sets up the
 * providers before anything is injected. The tests then drive the fakes by hand and compare what
 * subscribers heard, what was requested, what was stored or which elements can be seen.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AppInfo, Network, Platform, provideDevice } from '../../device';
import { Events } from '../appservices/events';
import { ModalService } from '../appservices/modal';
import { enAppSession } from '../appsessionobjects/enappsession';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { AppVersion } from './appversion';
import { CommonService } from './common';

/**
 * A network that changes only when a test calls change(); its type stays "wifi" throughout.
 */
class Connection extends Network {
  type: Network['type'] = 'wifi';
  private readonly handlers: ((change: 'lost' | 'returned') => void)[] = [];

  onChange(handler: (change: 'lost' | 'returned') => void) {
    this.handlers.push(handler);
    // Nothing is ever unsubscribed; the handlers go away with the instance.
    return () => undefined;
  }

  change(to: 'lost' | 'returned') {
    for (const handler of this.handlers) handler(to);
  }
}

function start(isPhone: boolean) {
  // Storage and the page's address outlive a test, unlike the injector, so both are reset here.
  localStorage.clear();
  history.replaceState(null, '', '/');
  // The last provider of a token wins, so the two fakes have to stand after provideDevice().
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideTranslateService(),
      provideDevice(),
      { provide: Platform, useValue: { isPhone, system: 'android' } },
      { provide: Network, useClass: Connection },
    ],
  });
  const connection = TestBed.inject(Network) as Connection;
  return { service: TestBed.inject(CommonService), connection };
}

describe('when the network changes', () => {
  // Has to run before the first change, since the announcements are not replayed to late
  // subscribers. All channels write to one list, so the order between them is tested as well.
  function listen(service: CommonService) {
    const heard: string[] = [];
    TestBed.inject(ModalService)
      .getMessage()
      .subscribe(({ type, text }) => heard.push(`${type} ${text}`));
    TestBed.inject(Events).subscribe('network:offline', () => heard.push('offline'));
    TestBed.inject(Events).subscribe('network:online', () => heard.push('online'));
    // isOnLine() is read at the moment of the announcement, which shows that the state has
    // switched before the text goes out.
    service.eventAnnouced$.subscribe((text) => heard.push(`${text}, on line: ${service.isOnLine()}`));
    return heard;
  }

  it('tells a phone once for each change, however many headers were set up', () => {
    const { service, connection } = start(true);
    const heard = listen(service);
    // init() runs again with each header, so three runs must not triple the messages.
    for (let header = 0; header < 3; header++) service.init();

    connection.change('lost');
    // A second loss in a row is no change: three signals give two groups of three entries.
    connection.change('lost');
    connection.change('returned');

    expect(heard).toEqual([
      'danger YOUAREOFFLINE',
      'offline',
      'Internet Off, on line: false',
      'success YOUAREONLINE',
      'online',
      'sync VorodeLocal Data, on line: true',
    ]);
  });

  it('leaves the web alone', () => {
    const { service, connection } = start(false);
    const heard = listen(service);
    service.init();
    connection.change('lost');
    // Off a phone isOnLine() is true whatever the network reports.
    expect(heard).toEqual([]);
    expect(service.isOnLine()).toBe(true);
  });
});

it('waits until the settings of the tenant are stored', async () => {
  vi.useFakeTimers();
  const { service } = start(false);
  const store = TestBed.inject(EncryptedStorage);
  let domainId = '';
  // Not awaited, because the promise stays open until a tenant is taken over and the test would
  // hang here.
  void service.isAppInitialized().then((id) => (domainId = id));
  await vi.advanceTimersByTimeAsync(5000);
  expect(domainId).toBe('');

  // Both settings must be there before the switch: its signal wakes the waiter, which checks
  // DomainObject again and then returns domainID.
  store.set(enAppSession.domainID, '7');
  store.set(enAppSession.DomainObject, '[]');
  await service.switchEnvoirement();
  // Moves no time, but lets the pending promises run.
  await vi.advanceTimersByTimeAsync(0);
  expect(domainId).toBe('7');
});

it('asks about exactly the user and the partner it was given', () => {
  const { service } = start(false);
  const http = TestBed.inject(HttpTestingController);
  // Unescaped, "&" would begin another parameter, "#" would cut the query off and "+" could be
  // read as a space. Subscribing is what sends the request.
  service.checkDeviceValidity('7', 'd 1', 'a+b+c&x=1#@example.org').subscribe();
  service.checkForThirdParty('A&B').subscribe();
  const queries = http.match(() => true).map(({ request }) => request.url.split('?')[1]);
  // The parameters keep the order in which the service lists them, and the key is spelled as the
  // service sends it.
  expect(queries).toEqual([
    'deviceID=d%201&domainID=7&userCode=a%2Bb%2Bc%26x%3D1%23%40example.org',
    'DoaminID=1&ThirdParty=A%26B',
  ]);
});

it.each([
  [null, '1.1', 'skip'],
  ['1.0.0', '1.0.0', 'skip'],
  ['0.9', '1.0.0', 'update'],
])('after version %s, version %s means "%s"', async (known, version, answer) => {
  start(true);
  // Storing null would save the text "null", which counts as a known version and would turn the
  // first case into "update".
  if (known) localStorage.setItem('currentVersion', known);
  vi.spyOn(TestBed.inject(AppInfo), 'version').mockResolvedValue(version);
  expect(await TestBed.inject(AppVersion).checkAppVersion()).toBe(answer);
  // The new version is remembered after "skip" as well.
  expect(localStorage.getItem('currentVersion')).toBe(version);
});

describe('the main view', () => {
  const page = `
    <div id="mainloader"></div><div id="mainloader_afterLogin" hidden></div>
    <app-aside-nav></app-aside-nav>
    <main class="mainScreen"><section class="parent">list</section><section class="parent">details</section></main>`;
  // An element inside a hidden one counts as hidden too. Each is named by its id, else its class,
  // else its tag, in document order.
  const visible = () =>
    [...document.querySelectorAll('[id], .mainScreen, .parent, app-aside-nav')]
      .filter((element) => !element.closest('[hidden]'))
      .map((element) => element.id || element.className || element.localName);

  it.each([
    ['shows the innermost screen', true, false, 'yes', ['app-aside-nav', 'mainScreen', 'parent']],
    ['has no menu in a tenant of one module', true, false, 'no', ['mainScreen', 'parent']],
    ['stays covered while the next screen loads', true, true, 'yes', ['mainloader', 'app-aside-nav']],
    ['is covered on demand', false, false, 'yes', ['mainloader', 'app-aside-nav']],
  ])('%s', (_, isShown, isContinueLoading, isCompleteVersion, expected) => {
    // Must come before showMainUI(), which uncovers the page from a timer.
    vi.useFakeTimers();
    const { service } = start(false);
    document.body.innerHTML = page;
    Object.assign(service, { isContinueLoading, isCompleteVersion });
    service.showMainUI(isShown);
    // Uncovering starts at 0 ms and hides the loader 800 ms later, so this is just long enough for
    // both.
    vi.advanceTimersByTime(800);
    expect(visible()).toEqual(expected);
  });
});
