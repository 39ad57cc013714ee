import { outlastFullStorage } from './fullstorage';

const { getItem, setItem, removeItem, clear } = Storage.prototype;
let isFull = false;

beforeEach(() => {
  Storage.prototype.setItem = function (key, value) {
    if (isFull) throw new DOMException('full', 'QuotaExceededError');
    setItem.call(this, key, value);
  };
  outlastFullStorage();
});
afterEach(() => Object.assign(Storage.prototype, { getItem, setItem, removeItem, clear }));

it('keeps what a full storage does not take, and beside it nothing old but what learners did', () => {
  localStorage.setItem('mode', 'old');
  localStorage.setItem('LeftUserKeyValues/7', 'old');
  isFull = true;
  for (const key of ['mode', 'LeftUserKeyValues/7']) localStorage.setItem(key, 'new');
  expect(['mode', 'LeftUserKeyValues/7'].map((key) => localStorage.getItem(key))).toEqual(['new', 'new']);
  expect({ ...localStorage }).toEqual({ 'LeftUserKeyValues/7': 'old' });
  localStorage.removeItem('LeftUserKeyValues/7');
  expect(() => sessionStorage.setItem('mode', 'new')).toThrow();

  isFull = false;
  localStorage.setItem('mode', 'newest');
  expect([localStorage.getItem('mode'), localStorage.length]).toEqual(['newest', 1]);
  localStorage.removeItem('mode');
  expect(localStorage.getItem('mode')).toBeNull();
});
