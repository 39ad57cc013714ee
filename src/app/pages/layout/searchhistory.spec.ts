import { matching, suggestionsOf } from './searchhistory';

it.each([
  [' #| knots #| ropes #| rust #| rain', 'knots,ropes,rust'],
  ['knots #| ropes', 'ropes'],
  [' #| knots #|  #| rust', 'knots,rust'],
  ['', ''],
])('offers of the searches "%s": %s', (text, names) => {
  const row = { UserMostSearchedText: text, DomainMostSearchedText: ' #| Knots' };
  const suggestions = suggestionsOf([row]);
  const [own, common] = (['Recently Searched', 'Most Searched'] as const).map((kind) =>
    suggestions.filter(({ subcategory }) => subcategory === kind).map(({ name }) => name),
  );
  expect([own.join(), common]).toEqual([names, ['Knots']]);
  expect(matching(suggestions, ' KNOT ').at(-1)?.name).toBe('Knots');
});
