import type { PhoneDocument } from '../../../learning/offline/phonefiles';
import { documentGroups } from './documents';

const document = (id: number, Topic_ID: number, LastVersionDate?: string) =>
  ({ id, Topic_ID, LastVersionDate, downloadurl: 'harbour.example/a.pdf' }) as PhoneDocument;
const topics = [
  { Topic_ID: 1, Topic_Name: 'safety' },
  { Topic_ID: 2, Topic_Name: 'First days' },
  { Topic_ID: 3, Topic_Name: 'Empty' },
];
const documents = [
  document(11, 1, '31/01/2020'),
  document(12, 1, '01/02/2020'),
  document(13, 2),
  document(14, 9),
  { ...document(15, 3), downloadurl: '' },
];

it.each([
  [true, 'First days 13 safety 12,11'],
  [false, 'safety 11,12 First days 13'],
])('puts documents under their topics, sorted: %s', (isSorted, shown) => {
  const groups = documentGroups(topics, documents, isSorted);
  const texts = groups.map(({ name, documents }) => `${name} ${documents.map(({ id }) => id).join()}`);
  expect(texts.join(' ')).toBe(shown);
});
