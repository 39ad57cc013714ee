import { Blob as NodeBlob } from 'node:buffer';
import { zipSync, strToU8 } from 'fflate';
import { zipFiles } from './zip';

const text = 'slide '.repeat(20_000);
const packed = (names: readonly string[]) =>
  zipSync(Object.fromEntries(names.map((name, at) => [name, [strToU8(text), { level: at ? 6 : 0 }]])));
/** The test's page has none that can be read in parts. */
const blob = (bytes: Uint8Array) => new NodeBlob([bytes]) as unknown as Blob;

/** Each file's name and whether it came out whole; undefined for a refused package. */
async function unpack(bytes: Uint8Array) {
  const files = await zipFiles(blob(bytes));
  return (
    files &&
    Promise.all(files.map(async (file) => [file.name, (await (await file.content())?.text()) === text]))
  );
}

it('unpacks stored and packed files, and refuses a package that would write outside its folder', async () => {
  expect(await unpack(packed(['index.html', 'media\\ä.js', 'empty/']))).toEqual([
    ['index.html', true],
    ['media/ä.js', true],
  ]);
  expect(await unpack(packed(['index.html', 'media/../../start.js']))).toBeUndefined();
  expect(await unpack(packed(['index.html', '..\\start.js']))).toBeUndefined();
});

it('takes no half, damaged or swollen file for a whole one', async () => {
  const whole = packed(['index.html', 'a.js']);
  expect(await unpack(whole.slice(0, -30))).toBeUndefined();

  const sizes = new DataView(whole.buffer, whole.byteOffset);
  const list = sizes.getUint32(whole.length - 6, true);
  const second = list + 46 + 'index.html'.length;
  sizes.setUint32(second + 24, 1000, true); // says 1000 bytes, unpacks to 120,000
  expect(await unpack(whole)).toEqual([
    ['index.html', true],
    ['a.js', false],
  ]);
});
