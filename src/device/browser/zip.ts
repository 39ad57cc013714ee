export interface ZipFile {
  /** Relative, its parts divided by "/". */
  readonly name: string;
  /** Unpacks the file. Undefined when it is damaged, or longer than the package says. */
  content(): Promise<Blob | undefined>;
}

const END = 0x06054b50;
const END_LENGTH = 22;
const LONGEST_COMMENT = 0xffff;
const ENTRY = 0x02014b50;
const ENTRY_LENGTH = 46;
const HEADER_LENGTH = 30;
const STORED = 0;
const DEFLATED = 8;

/**
 * The files of a zip in the order of its own list, each read only when it is asked for: packages are larger than what a
 * page should hold. Undefined for what is no whole zip, and when a name leads out of the folder.
 */
export async function zipFiles(zip: Blob): Promise<readonly ZipFile[] | undefined> {
  const tail = await view(zip.slice(-(END_LENGTH + LONGEST_COMMENT)));
  let end = tail.byteLength - END_LENGTH;
  while (end >= 0 && tail.getUint32(end, true) !== END) end--;
  if (end < 0) return undefined;
  const start = tail.getUint32(end + 16, true);
  const list = await view(zip.slice(start, start + tail.getUint32(end + 12, true)));

  const files: ZipFile[] = [];
  let at = 0;
  for (let left = tail.getUint16(end + 10, true); left > 0; left--) {
    if (at + ENTRY_LENGTH > list.byteLength || list.getUint32(at, true) !== ENTRY) return undefined;
    const nameLength = list.getUint16(at + 28, true);
    const name = nameOf(new Uint8Array(list.buffer, at + ENTRY_LENGTH, nameLength));
    if (name.split('/').includes('..')) return undefined;
    const entry = {
      method: list.getUint16(at + 10, true),
      packed: list.getUint32(at + 20, true),
      size: list.getUint32(at + 24, true),
      start: list.getUint32(at + 42, true),
    };
    if (!name.endsWith('/')) files.push({ name, content: () => unpacked(zip, entry).catch(() => undefined) });
    at += ENTRY_LENGTH + nameLength + list.getUint16(at + 30, true) + list.getUint16(at + 32, true);
  }
  return files;
}

/** Some systems write their own separator. */
const nameOf = (bytes: Uint8Array) => new TextDecoder().decode(bytes).replaceAll('\\', '/');

async function unpacked(
  zip: Blob,
  entry: { readonly method: number; readonly packed: number; readonly size: number; readonly start: number },
): Promise<Blob | undefined> {
  const header = await view(zip.slice(entry.start, entry.start + HEADER_LENGTH));
  const start = entry.start + HEADER_LENGTH + header.getUint16(26, true) + header.getUint16(28, true);
  const packed = zip.slice(start, start + entry.packed);
  if (entry.method === STORED) return packed.size === entry.size ? packed : undefined;
  if (entry.method !== DEFLATED) return undefined;

  let size = 0;
  const limit = new TransformStream<Uint8Array, Uint8Array>({
    transform: (part, out) => {
      size += part.length;
      if (size > entry.size) out.error(new Error('longer than the package says'));
      else out.enqueue(part);
    },
  });
  const stream = packed.stream().pipeThrough(new DecompressionStream('deflate-raw')).pipeThrough(limit);
  const content = await new Response(stream).blob();
  return size === entry.size ? content : undefined;
}

const view = async (part: Blob) => new DataView(await part.arrayBuffer());
