import { mediaAddress } from './mediaquery';

it.each([
  ['https://files.example/a.mp4', 'https://files.example/a.mp4'],
  ['files.example/a.mp4', 'https://files.example/a.mp4'],
  ['javascript:alert(1)', 'https://javascript:alert(1)'],
  ['data:text/html,<script>', 'https://data:text/html,<script>'],
])('takes %s for %s', (address, complete) => expect(mediaAddress(address, 'https://')).toBe(complete));
