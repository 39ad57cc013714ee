import type { MenuModuleItem } from '../../model/domain';
import { administrationEntries, learnerEntries } from './menuentries';

const rows = [
  ['VORODE', '0'],
  ['No Menu', '0'],
  ['Support', '0'],
  ['QRCodeScanner', 0],
  ['LIBRARY', '12'],
  ['FORUM', '12', '/forum'],
  ['CATALOGUE', '12', '/catalogue/vorode'],
  [null, '0'],
].map(([Name, Parent_ID, path = '/module/topics']) => ({ Name, Parent_ID, path }) as MenuModuleItem);
const screens = new Set(['module', 'catalogue/assess']);
const names = (entries: readonly MenuModuleItem[]) => entries.map(({ Name }) => Name).join();

it('gives entries to what the learner can open on this device, in the order of the server', () => {
  expect(names(learnerEntries(rows, false, screens))).toBe('VORODE,LIBRARY');
  expect(names(learnerEntries(rows, true, screens))).toBe('VORODE,QRCodeScanner,LIBRARY');
  expect(names(administrationEntries(rows, true))).toBe('VORODE,QRCodeScanner');
});
