import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { of, throwError, type Observable } from 'rxjs';
import { provideDevice } from '../../device';
import { ApiService } from '../api/apiservice';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession } from '../appsessionobjects/enappsession';
import { CommonService } from '../common/common';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { GlobalErrorHandler } from '../errorhandler/globalerrorhandler';
import { Events } from './events';
import { MultiTenancy, UnknownTenant } from './multitenancy';

const failure = (status: number) => throwError(() => new HttpErrorResponse({ status }));

/** A server with one tenant. Replies can be replaced by path. */
class FakeApi {
  url = 'https://server.example/api';
  readonly asked: string[] = [];
  settings: Record<string, string> = { txtAPPKEY: 'a secret of this tenant', txtAPPID: 'tenant-app' };
  replies: Record<string, () => Observable<unknown>> = {};

  getSync(path: string): Observable<unknown> {
    this.asked.push(path);
    const special = Object.keys(this.replies).find((start) => path.startsWith(start));
    if (special) return this.replies[special]();
    if (path.includes('SwitchOptions')) return of([this.options()]);
    if (path.includes('GetLanguageDetails')) {
      return of([
        { Language_Name: 'English', Language_Code: 'en' },
        { Language_Name: 'Modern Arabic', Language_Code: 'ar' },
      ]);
    }
    return of(41);
  }

  getExternal = () => of('3AF19');
  SwitchEnvoirement = async () => true;

  options(): Record<string, string> {
    const rows = Object.entries(this.settings).map(([SwitchKey, SwitchValue]) => ({
      SwitchKey,
      SwitchValue,
    }));
    const empty = ['Browse', 'CheckBox', 'DropDown', 'ListBox', 'RadioButton', 'TextField'];
    return {
      ...Object.fromEntries(empty.map((name) => [`${name}Options`, ''])),
      TextBoxOptions: JSON.stringify(rows),
      LastUpdatedDateTime: '2026-12-19 08:00',
    };
  }
}

class FakeCommon {
  phone = false;
  certificate = '';
  isMobile = () => this.phone;
  isElectron = () => false;
  isOnLine = () => true;
  switchEnvoirement = async () => true;
  sslCertificateChecker = async (fingerprint: string) =>
    fingerprint === this.certificate ? 'CONNECTION_SECURE' : 'CONNECTION_NOT_SECURE';
}

let api: FakeApi;
let common: FakeCommon;
let tenancy: MultiTenancy;
let store: EncryptedStorage;
let session: AppSessionObject;

beforeEach(() => {
  api = new FakeApi();
  common = new FakeCommon();
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: api },
      { provide: CommonService, useValue: common },
      provideDevice(),
      { provide: GlobalErrorHandler, useValue: { logError: () => undefined } },
    ],
  });
  tenancy = TestBed.inject(MultiTenancy);
  store = TestBed.inject(EncryptedStorage);
  session = TestBed.inject(AppSessionObject);
});

it.each([
  ['https://www.learn.example', 'learn.example'],
  ['http://learn.example:8080', 'learn.example:8080'],
  ['my.www.learn.www.example', 'my.learn.www.example'],
])('asks for %s as %s', async (host, name) => {
  await tenancy.initMultiTenancy(host);
  expect(atob(api.asked[0].replace('v1/DomainSettings/', ''))).toBe(name);
  expect(tenancy.domainName).toBe(name);
});

it.each([
  [{ rbtBusinessModel: 'Both' }, { currentDomainModel: 'b2b' }],
  [{ rbtBusinessModel: 'COACHING' }, { currentDomainModel: 'coaching' }],
  [{ ddlTemplates: 'NONE' }, { currentDomainTemplate: 'template1' }],
  [{}, { currentDomainModel: 'b2b', currentDomainTemplate: '' }],
  [
    { rbtCompleteVersionOfLMS: 'No', ddlChooseRequiringModule: 'Vorode', rbtInterface: 'LXP' },
    { isCompleteVersion: 'no', activeModuleName: 'vorode', rbtInterface: 'LXP' },
  ],
])('reads %j as %j, from the server and from the store', async (settings, fields) => {
  Object.assign(api.settings, settings);
  await tenancy.initMultiTenancy('learn.example');
  expect(tenancy).toMatchObject(fields);

  const requests = api.asked.length;
  Object.assign(tenancy, { currentDomainModel: '?', currentDomainTemplate: '?', activeModuleName: '?' });
  expect(await tenancy.initMultiTenancy()).toBe('41');
  expect(tenancy).toMatchObject(fields);
  expect(api.asked).toHaveLength(requests);
});

it.each([
  ['HTTP', 'http://learn.example', 'http:'],
  ['http', 'https://learn.example', 'https:'],
])('takes request mode "%s" for %s', async (mode, address, protocol) => {
  api.settings['rbtRequestMode'] = mode;
  const switched: string[] = [];
  TestBed.inject(Events).subscribe('switchProtocol', (to) => switched.push(to));
  await tenancy.initMultiTenancy('learn.example/');
  expect(session.text(enAppSession.domainUrl)).toBe(address);
  expect(switched).toEqual([protocol]);
});

it.each([
  ['', 'modernarabic', 'ar'],
  ['', 'Klingon', 'en'],
  ['de', 'Modern Arabic', 'de'],
])('with language "%s" stored and "%s" preset starts in "%s"', async (stored, preset, code) => {
  if (stored) store.set(enAppSession.defaultLanguage, stored);
  api.settings['ddlSelectDefaultLanguage'] = preset;
  await tenancy.initMultiTenancy('learn.example');
  expect(await session.getLanguage()).toBe(code);
});

it('keeps the old tenant when the new settings are damaged, and asks anew when the stored ones are', async () => {
  await tenancy.initMultiTenancy('learn.example');
  const before = { ...localStorage };
  const damaged = { ...api.options(), DropDownOptions: '<html>', LastUpdatedDateTime: 'later' };
  await expect(tenancy.setDomainData([damaged as never], '42', 'other.example')).rejects.toThrow();
  expect({ ...localStorage }).toEqual(before);

  localStorage.setItem(String(enAppSession.DomainObject), 'not ours');
  await tenancy.initMultiTenancy('learn.example');
  expect(session.text(enAppSession.apiId)).toBe('tenant-app');
});

it('tells an address without a tenant from a server that is down', async () => {
  api.replies['v1/DomainSettings/'] = () => failure(404);
  await expect(tenancy.initMultiTenancy('nobody.example')).rejects.toBeInstanceOf(UnknownTenant);
  api.replies['v1/DomainSettings/'] = () => failure(0);
  await expect(tenancy.initMultiTenancy('learn.example')).rejects.toBeInstanceOf(HttpErrorResponse);
});

it('asks three times for the settings, but only once in a run', async () => {
  api.replies['v1/DomainSettings/SwitchOptions'] = () => failure(500);
  const questions = () => api.asked.filter((path) => path.includes('SwitchOptions')).length;
  await expect(tenancy.initMultiTenancy('learn.example')).rejects.toMatchObject({ status: 500 });
  expect(questions()).toBe(3);
  await expect(tenancy.initMultiTenancy('learn.example')).rejects.toMatchObject({ status: 500 });
  expect(questions()).toBe(4);
});

it.each([
  ['3A F1 9', true],
  ['3A F1', false],
])('on a phone trusts a server with certificate %s: %s', async (certificate, isTrusted) => {
  Object.assign(common, { phone: true, certificate });
  const load = tenancy.initMultiTenancy('learn.example');
  if (isTrusted) expect(await load).toBe('41');
  else {
    await expect(load).rejects.toThrow('SSL pinning mismatch');
    expect(api.asked).toEqual([]);
  }
});

it.each([
  ['No', () => of(1), true],
  ['No', () => failure(500), true],
  ['no', () => of(0), true],
  ['No', () => of(0), false],
])('with access setting "%s" the server decides who gets in (%#)', async (setting, answer, isAllowed) => {
  api.settings['rbtAllowUserAccessOverInternet'] = setting;
  api.replies['v1/DomainSettings/ValidateClientAccess'] = answer;
  document.body.innerHTML = '<div id="AccessNotAllowed"><p></p></div>';
  let isIn = false;
  void tenancy.initMultiTenancy('learn.example').then(() => (isIn = true));
  await vi.waitFor(() => expect(isIn || document.body.textContent).toBeTruthy());
  expect(isIn).toBe(isAllowed);
  expect(document.body.textContent).toMatch(isAllowed ? /^$/ : /^Access restricted/);
});

it('links the theme once, in the order that decides which rule wins', async () => {
  const links = () =>
    [...document.querySelectorAll('link')].map(({ href }) =>
      href.replace(/.*\/assets\/41\/CSS\/custom\//, '').replace(/=\w+GMT$/, ''),
    );
  for (const host of ['learn.example', 'learn.example']) {
    await tenancy.initMultiTenancy(host);
    expect(links()).toEqual(['responsive.css?timestamp', 'style.css?timestamp', 'responsive.css?timestamp']);
  }
});

it.each([
  ['Only Project Logo', ['own', undefined]],
  ['Only Third Party Logo', [undefined, 'partner']],
  ['Third Party With Project Logo', ['own', 'partner']],
  ['only third party logo', ['own', undefined]],
])('shows who came through a partner "%s"', async (rbtShowProjectLogo, logos) => {
  Object.assign(api.settings, { rbtShowProjectLogo, brProjectLogo: 'own' });
  store.set(enAppSession.thirdPartyName, 'Acme');
  store.set(enAppSession.tpLogoUrl, 'partner');
  await tenancy.initMultiTenancy('learn.example');
  await tenancy.loadLogoManagement();
  const { brProjectLogo, brProjectLogoForTp } = common as FakeCommon & Record<string, unknown>;
  expect([brProjectLogo, brProjectLogoForTp]).toEqual(logos);
});
