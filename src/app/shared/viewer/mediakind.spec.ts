import { environment } from '../../../environments/environment';
import { mediaKindOf } from './mediakind';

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
