import { mediaAddress, mediaTypeOf } from './mediaquery';

it.each([
  ['https://files.example/a.mp4', 'https://files.example/a.mp4'],
  ['files.example/a.mp4', 'https://files.example/a.mp4'],
  ['javascript:alert(1)', 'https://javascript:alert(1)'],
  ['data:text/html,<script>', 'https://data:text/html,<script>'],
])('takes %s for %s', (address, complete) => expect(mediaAddress(address, 'https://')).toBe(complete));

it.each([
  ['', 'https://files.example/Plan.PDF?v=2', 'pdf'],
  ['', 'https://stranger.example/login?x.pdf', 'document'],
  ['', 'https://stranger.example/login#x.pdf', 'document'],
  ['You Tube Course', 'https://www.youtube.com/embed/4711', 'youtube'],
  ['You Tube Course', 'https://stranger.example/youtube.com', 'document'],
])('shows a "%s" at %s as %s', (type, address, shown) => expect(mediaTypeOf(type, address)).toBe(shown));
