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

it('keeps what a full storage does not take, and nothing old beside it', () => {
  localStorage.setItem('mode', 'old');
  isFull = true;
  localStorage.setItem('mode', 'new');
  expect([localStorage.getItem('mode'), localStorage.length]).toEqual(['new', 0]);
  expect(() => sessionStorage.setItem('mode', 'new')).toThrow();

  isFull = false;
  localStorage.setItem('mode', 'newest');
  expect([localStorage.getItem('mode'), localStorage.length]).toEqual(['newest', 1]);
  localStorage.removeItem('mode');
  expect(localStorage.getItem('mode')).toBeNull();
});
