import { crc32 } from './crc32.ts';
import { deflateSync } from 'node:zlib';

const SIGNATURE = [137, 80, 78, 71, 13, 10, 26, 10];
const [BITS, RGB] = [8, 2];

const word = (value: number) => Uint8Array.of(value >>> 24, value >>> 16, value >>> 8, value);

function section(name: string, ...data: Uint8Array[]): Buffer {
  const named = Buffer.concat([Buffer.from(name), ...data]);
  return Buffer.concat([word(named.length - name.length), named, word(crc32(named))]);
}

/** Takes three bytes a pixel, row by row. */
export function encodePng(width: number, height: number, pixels: Uint8Array): Uint8Array<ArrayBuffer> {
  // Each row begins with the number of its filter: none.
  const rows = new Uint8Array(height * (width * 3 + 1));
  for (let y = 0; y < height; y++)
    rows.set(pixels.subarray(y * width * 3, (y + 1) * width * 3), y * (width * 3 + 1) + 1);
  return Buffer.concat([
    Uint8Array.from(SIGNATURE),
    section('IHDR', word(width), word(height), Uint8Array.of(BITS, RGB, 0, 0, 0)),
    section('IDAT', deflateSync(rows)),
    section('IEND'),
  ]);
}
