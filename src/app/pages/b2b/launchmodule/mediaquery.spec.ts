import { credentialsOf, mediaAddress } from './mediaquery';

it.each([
  ['nadia:quay-side-26:41:5101', 'nadia', 'quay-side-26', '41'],
  ['nadia:a:b::c:41:5101', 'nadia', 'a:b::c', '41'],
])('reads the sign-in %s', (text, userCode, password, domainId) =>
  expect(credentialsOf(text)).toEqual({ userCode, password, domainId }),
);

it.each([
  ['https://files.example/a.mp4', 'https://files.example/a.mp4'],
  ['files.example/a.mp4', 'https://files.example/a.mp4'],
  ['javascript:alert(1)', 'https://javascript:alert(1)'],
  ['data:text/html,<script>', 'https://data:text/html,<script>'],
])('takes %s for %s', (address, complete) => expect(mediaAddress(address, 'https://')).toBe(complete));
