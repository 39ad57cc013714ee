import { TestBed } from '@angular/core/testing';
import { EncryptedStorage } from './encryptedstorage';

let store: EncryptedStorage;

beforeEach(() => {
  store = TestBed.inject(EncryptedStorage);
});

it.each([
  [null, ''],
  [undefined, ''],
  [true, true],
  ['true', true],
  [false, false],
  [5, '5'],
  ['Zoë', 'Zoë'],
])('gives for %j back %j', async (value, expected) => {
  store.set(30, value);
  expect(await store.get(30)).toBe(expected);
  expect(atob(atob(localStorage.getItem('30') ?? ''))).toMatch(/^Salted__/);
});

it('takes what others wrote under a key for nothing, and leaves it alone', async () => {
  localStorage.setItem('selected_org', 'partner');
  expect(await store.get('selected_org')).toBeNull();
  expect(await store.get(10)).toBeNull();
  expect(localStorage.getItem('selected_org')).toBe('partner');
});

it('reads what another page wrote in the meantime', () => {
  store.set(10, 'mine');
  const other = new EncryptedStorage();
  other.set(10, 'theirs');
  expect(store.read(10)).toBe('theirs');
});

it('gives what is written later at once, and writes it before anything else', () => {
  store.setLater(10, 'settings');
  expect([store.read(10), localStorage.getItem('10')]).toEqual(['settings', null]);
  store.set(11, 'signed in');
  expect(new EncryptedStorage().read(10)).toBe('settings');
});

it('makes nothing of a damaged token or a wrong key', () => {
  expect(store.decrypt(store.encrypt(4711))).toBe('4711');
  expect(store.decrypt('%zz')).toBe('');
  expect(
    store.clientServerDecrypt(store.clientServerEncrypt('x', '0123456789abcdef'), 'fedcba9876543210'),
  ).toBe('');
});
