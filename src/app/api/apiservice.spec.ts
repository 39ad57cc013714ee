import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { authorization, bodyDigest, readAuthorization } from '../../wire/signature';
import { enAppSession } from '../appsessionobjects/enappsession';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { ApiService } from './apiservice';

const tenant = {
  userCode: 'meera',
  password: 'secret',
  domainId: '12',
  apiId: 'harbour',
  apiSecretKey: 'HarbourKey',
};

let api: ApiService;
let store: EncryptedStorage;
let server: HttpTestingController;

beforeEach(async () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  store = TestBed.inject(EncryptedStorage);
  api = TestBed.inject(ApiService);
  server = TestBed.inject(HttpTestingController);
  store.set(enAppSession.domainID, tenant.domainId);
  store.set(enAppSession.apiId, tenant.apiId);
  store.set(enAppSession.apiSecretKey, tenant.apiSecretKey);
  store.set(enAppSession.UserCode, tenant.userCode);
  store.set(enAppSession.UserPassWord, tenant.password);
  store.set(enAppSession.couponCode, 'SPRING');
  expect(await api.SwitchEnvoirement(false)).toBe(true);
});

it('signs for the tenant and its user, with the address that the server knows', () => {
  localStorage.setItem('learningPathId', '7');
  api.hmacAPIUrl = 'http://inside/api';
  const body = { id: 5, name: 'Zoë' };
  api.post('v1/Courses?DomainID=12', body).subscribe();
  const { request } = server.expectOne(`${api.url}/v1/Courses?DomainID=12`);
  const header = request.headers.get('authorization') ?? '';
  const address = 'http://inside/api/v1/Courses?DomainID=12';
  const { timestamp, nonce } = readAuthorization(header);
  const digest = bodyDigest(body);
  expect(header).toBe(`amx ${authorization(tenant, { method: 'POST', address, timestamp, nonce, digest })}`);
  expect(Math.abs(Number(timestamp) - Date.now() / 1000)).toBeLessThan(5);
  const others = ['CouponCode', 'LPID', 'userdomainId', 'userdevice'].map((name) =>
    request.headers.get(name),
  );
  expect(others).toEqual(['SPRING', '7', '', '']);
  expect(request.headers.get('X-XSRF-TOKEN')).not.toBe(nonce);
});

it('signs nothing for a user who has just left, in this tab or another', () => {
  const signerOf = (path: string) => {
    api.get(path).subscribe();
    const { request } = server.expectOne(`${api.url}/${path}`);
    return readAuthorization(request.headers.get('authorization') ?? '').userCode;
  };
  expect(signerOf('farewell')).toBe('meera');
  localStorage.clear();
  expect(signerOf('next')).toBe('');
});

it('signs a refused call anew, once, and then says that it was refused', () => {
  const refused = vi.fn();
  const failed = vi.fn();
  const taken = vi.fn();
  api.refused.subscribe(refused);
  const nonces = new Set();
  const answer = (status: number) => {
    const call = server.expectOne(`${api.url}/v1/Courses`);
    nonces.add(readAuthorization(call.request.headers.get('authorization') ?? '').nonce);
    call.flush('', { status, statusText: '' });
  };
  api.get('v1/Courses').subscribe(taken);
  answer(401);
  answer(200);
  expect([taken.mock.calls.length, refused.mock.calls.length]).toEqual([1, 0]);
  api.get('v1/Courses').subscribe({ error: failed });
  answer(401);
  answer(401);
  expect([failed.mock.calls.length, refused.mock.calls.length, nonces.size]).toEqual([1, 1, 4]);
});

it('sends no ticket twice by itself: the first may have arrived', () => {
  const failed = vi.fn();
  api.post('v1/Ticket/Request', {}).subscribe({ error: failed });
  server.expectOne(`${api.url}/v1/Ticket/Request`).flush('', { status: 401, statusText: '' });
  expect(failed).toHaveBeenCalledOnce();
});

it('reports an address that cannot be signed in the stream', () => {
  const failed = vi.fn();
  api.get('v1/Search?text=100%').subscribe({ error: failed });
  expect(failed).toHaveBeenCalledWith(expect.any(URIError));
});

it('stays with the build until a tenant is stored', async () => {
  store.clear('sign-out');
  await api.SwitchEnvoirement();
  const identity = api.apiId;
  expect(await api.SwitchEnvoirement(false)).toBe(false);
  expect(api.apiId).toBe(identity);
});
