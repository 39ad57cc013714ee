import { forgetAttempt, forgetRecord, leftRecords, setRecordAside, storeRecord } from './leftrecords.ts';

const record = (communicationid: number, place: string, courseID = '203') =>
  JSON.stringify({ userCode: 'nadia', courseID, communicationid, obj: { place } });

it('keeps the newest record of each of two courses that run side by side', () => {
  const [one, newer, other] = [record(31, 'slide 1'), record(31, 'slide 2'), record(32, 'slide 1', '604')];
  for (const written of [one, other, newer]) storeRecord(localStorage, written);
  forgetRecord(localStorage, one);
  expect(leftRecords(localStorage)).toEqual([newer, other]);
  expect(leftRecords(localStorage, { courseID: '604' })).toEqual([other]);
  expect(localStorage.getItem('UserKeyValues')).toBe(newer);
  forgetAttempt(localStorage, 31);
  expect(leftRecords(localStorage)).toEqual([other]);
});

it('loses nothing in a full storage, and drops only what no server could take', () => {
  const { setItem } = Storage.prototype;
  Storage.prototype.setItem = function (key, value) {
    const others = Object.keys(this).filter((name) => name !== key);
    const length = others.reduce((sum, name) => sum + (this.getItem(name) ?? '').length, value.length);
    if (length > 100) throw new DOMException('full', 'QuotaExceededError');
    setItem.call(this, key, value);
  };
  const left = record(31, 'slide 7');
  storeRecord(localStorage, left);
  expect(() => storeRecord(localStorage, record(31, 'slide 8'.repeat(9)))).toThrow();
  expect(() => storeRecord(localStorage, record(32, 'slide 1'))).toThrow();
  expect(leftRecords(localStorage)).toEqual([left]);
  Storage.prototype.setItem = setItem;

  for (const text of ['{"communicationid":0}', 'null', '{']) {
    localStorage.setItem('UserKeyValues', text);
    setRecordAside(localStorage);
  }
  expect(leftRecords(localStorage)).toEqual([left]);
});
