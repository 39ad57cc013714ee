import { TreeSearchService } from './treesearch';

const topics = [
  { id: 1, parent: 0, name: '' },
  { id: 2, parent: 1, name: 'Maths' },
  { id: 3, parent: '2', name: 'Algebra' },
  { id: 4, parent: null, name: 'Art' },
  { id: 5, parent: 9, name: 'Algebra without a parent' },
];

it.each([
  ['alg', [1, 2, 3]],
  ['MA', [1, 2, 3]],
  ['rt', [4]],
  [' ', []],
  ['', [1, 2, 3, 4, 5]],
])('finds by "%s" the matches with their ancestors and all below them', (text, ids) => {
  const found = new TreeSearchService().searchData(topics, text, 'name', 'id', 'parent');
  expect(found.map(({ id }) => id)).toEqual(ids);
});
