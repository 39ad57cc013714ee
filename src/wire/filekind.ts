export type FileKind = 'film' | 'picture' | 'sound';

const ENDINGS: readonly (readonly [FileKind, RegExp])[] = [
  ['film', /\.(m4v|mov|mp4|ogv|webm)$/i],
  ['picture', /\.(avif|gif|jpe?g|png|svg|webp)$/i],
  ['sound', /\.(aac|m4a|mp3|oga|ogg|wav)$/i],
];

/** What a browser can show or play by itself, told by the ending of the path. */
export const fileKindOf = (path: string): FileKind | undefined =>
  ENDINGS.find(([, ending]) => ending.test(path))?.[0];
