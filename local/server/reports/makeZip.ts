import { Buffer } from 'node:buffer';
import { crc32 } from '../../sheets/crc32.ts';

export interface PackedFile {
  name: string;
  content: Uint8Array;
}

const LOCAL_HEADER = 0x04034b50;
const CENTRAL_HEADER = 0x02014b50;
const END = 0x06054b50;
/** Names are in UTF-8. */
const FLAGS = 0x0800;
const VERSION = 20;

/** Numbers of two or four bytes, the lowest byte first. */
function pack(...fields: (readonly [bytes: 2 | 4, value: number])[]): Buffer {
  return Buffer.concat(
    fields.map(([bytes, value]) => {
      const field = Buffer.alloc(bytes);
      field.writeUIntLE(value, 0, bytes);
      return field;
    }),
  );
}

/** A zip of uncompressed files: photos would not get smaller. */
export function makeZip(files: readonly PackedFile[]): Buffer<ArrayBuffer> {
  const parts: Buffer[] = [];
  const directory: Buffer[] = [];
  let offset = 0;
  for (const { name: text, content } of files) {
    const name = Buffer.from(text);
    const { length } = content;
    const facts = pack(
      [2, FLAGS],
      [2, 0],
      [4, 0],
      [4, crc32(content)],
      [4, length],
      [4, length],
      [2, name.length],
      [2, 0],
    );
    const local = Buffer.concat([pack([4, LOCAL_HEADER], [2, VERSION]), facts, name, Buffer.from(content)]);
    const place = pack([2, 0], [2, 0], [2, 0], [4, 0], [4, offset]);
    directory.push(pack([4, CENTRAL_HEADER], [2, VERSION], [2, VERSION]), facts, place, name);
    parts.push(local);
    offset += local.length;
  }
  const { length } = Buffer.concat(directory);
  const end = pack([4, END], [2, 0], [2, 0], [2, files.length], [2, files.length], [4, length], [4, offset], [2, 0]);
  return Buffer.concat([...parts, ...directory, end]);
}
