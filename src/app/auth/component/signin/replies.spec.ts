import { externalAnswer, externalMessage } from './replies';

const xml = (said: unknown) => `<?xml version="1.0"?><r><string>${JSON.stringify(said)}</string></r>`;

it.each([
  [xml({ strAlertMessage: 'LOGGED in  successfully ' }), 'accepted'],
  [xml({ strAlertMessage: 'User Does not Exist. Please check your login details.' }), 'accepted'],
  [xml({ strAlertMessage: 'Please enter correct password.' }), 'INCORRECRPASSWORD'],
  [xml({ strAlertMessage: 'constructor' }), undefined],
  [xml({ strAlertMessage: '' }), undefined],
  [xml(null), undefined],
  ['<string>Logged In Successfully</string>', undefined],
  ['<string>', undefined],
  ['', undefined],
  [undefined, undefined],
])('hears from the organisation’s service %s: %s', (content, answer) => {
  expect(externalAnswer(externalMessage(content))).toBe(answer);
});

it.each([
  ['Logged In Successfully', 'accepted'],
  ['Logged in successfully', undefined],
])('takes only the exact words where that is wanted: %s', (said, answer) => {
  expect(externalAnswer(said, true)).toBe(answer);
});
