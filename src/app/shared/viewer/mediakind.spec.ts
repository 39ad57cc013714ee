import { environment } from '../../../environments/environment';
import { downloadUrl } from '../../common/addresses';
import { fitsViewer, getDocIcon, mediaKindOf } from './mediakind';

const settings = environment as { vimeoPlayerHost: string };
const { vimeoPlayerHost } = settings;
afterEach(() => (settings.vimeoPlayerHost = vimeoPlayerHost));

it.each([
  ['/files/Guide.PDF', 'document'],
  ['/files/9?name=a.mp4', 'document'],
  ['https://files.example/quay.mp4?token=1', 'film'],
  ['assets/rope.jpeg', 'picture'],
  ['https://files.example/call.mp3', 'sound'],
  ['https://player.example/video/12?h=1', 'frame'],
  ['https://player.example.evil.example/video/12', 'document'],
  ['https://evil.example/player.example/12', 'document'],
  ['https://player.example@evil.example/12', 'document'],
  ['javascript://player.example/%0aalert(1)', 'document'],
])('shows %s as %s', (address, kind) => {
  settings.vimeoPlayerHost = 'player.example';
  expect(mediaKindOf(address)).toBe(kind);
});

it.each([
  ['a.example/Library Files\\Guide 1.pdf', 'a.example/Library%20Files/Guide%201.pdf', 'pdf', true],
  ['a.example/Plan #3.PDF#page=2', 'a.example/Plan%20%233.PDF#page=2', 'pdf', true],
  ['a.example/50% less.pdf', 'a.example/50%25%20less.pdf', 'pdf', true],
  ['a.example/50%25%20less.pdf', 'a.example/50%25%20less.pdf', 'pdf', true],
  ['a.example/ROTA.DOCX ', 'a.example/ROTA.DOCX', 'word', false],
  ['a.example/a.mov#t=10.5', 'a.example/a.mov#t=10.5', 'mp4', true],
])('reads the address %s', (path, address, kind, isShownHere) => {
  expect(downloadUrl(path)).toBe(address);
  expect([getDocIcon(path).kind, fitsViewer(address)]).toEqual([kind, isShownHere]);
});
