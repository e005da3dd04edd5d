import { inflateSync } from 'node:zlib';
import { MOST_PIXELS, type Pixels } from './Pixels.ts';

const SIGNATURE = '\u0089PNG\r\n\u001a\n';
const FIRST_CHUNK = 8;
const PALETTE = 3;
/** By the number of the color type. */
const CHANNELS: Readonly<Record<number, number>> = { 0: 1, 2: 3, [PALETTE]: 1, 4: 2, 6: 4 };
/** Every eighth pixel of a row and every eighth row will do, as in a JPEG. */
const STEP = 8;

/** A row is stored as differences from bytes to the left, above and between them. */
function unfilter(row: Uint8Array, above: Uint8Array, filter: number, bytes: number): void {
  if (!filter) return;
  if (filter === 2) for (let index = 0; index < row.length; index++) row[index]! += above[index]!;
  else {
    for (let index = 0; index < row.length; index++) {
      const left = index < bytes ? 0 : row[index - bytes]!;
      const up = above[index]!;
      if (filter === 1) row[index]! += left;
      else if (filter === 3) row[index]! += (left + up) >> 1;
      else {
        const corner = index < bytes ? 0 : above[index - bytes]!;
        const toLeft = Math.abs(up - corner);
        const toUp = Math.abs(left - corner);
        const toCorner = Math.abs(left + up - 2 * corner);
        row[index]! += toLeft <= toUp && toLeft <= toCorner ? left : toUp <= toCorner ? up : corner;
      }
    }
  }
}

/** Reads a PNG with 8 bits a channel at an eighth of its size. Returns undefined for others. */
export function readPng(data: Buffer): Pixels | undefined {
  if (data.toString('latin1', 0, FIRST_CHUNK) !== SIGNATURE) return undefined;
  const parts: Buffer[] = [];
  let header = data;
  let palette = data;
  for (let at = FIRST_CHUNK; at < data.length;) {
    const length = data.readUInt32BE(at);
    const name = data.toString('latin1', at + 4, at + 8);
    const content = data.subarray(at + 8, at + 8 + length);
    if (name === 'IHDR') header = content;
    else if (name === 'PLTE') palette = content;
    else if (name === 'IDAT') parts.push(content);
    at += length + 12;
  }
  const [width, height] = [header.readUInt32BE(0), header.readUInt32BE(4)];
  const [bits, type, isInterlaced] = [header[8], header[9]!, header[12]];
  const channels = CHANNELS[type];
  if (!channels || bits !== 8 || isInterlaced || width * height > MOST_PIXELS) return undefined;

  const stride = width * channels;
  const rows = inflateSync(Buffer.concat(parts), { maxOutputLength: (stride + 1) * height });
  const [columns, lines] = [Math.ceil(width / STEP), Math.ceil(height / STEP)];
  const pixels = new Uint8Array(columns * lines * 3);
  let above = new Uint8Array(stride);
  for (let y = 0; y < height; y++) {
    const start = y * (stride + 1);
    const row = new Uint8Array(rows.buffer, rows.byteOffset + start + 1, stride);
    unfilter(row, above, rows[start]!, channels);
    above = row;
    for (let x = 0; y % STEP === 0 && x < width; x += STEP) {
      const from = x * channels;
      const color = type === PALETTE ? palette.subarray(row[from]! * 3) : row.subarray(from);
      const place = ((y / STEP) * columns + x / STEP) * 3;
      for (let channel = 0; channel < 3; channel++) {
        pixels[place + channel] = color[type === PALETTE || channels > 2 ? channel : 0]!;
      }
    }
  }
  return { width: columns, height: lines, pixels, fullWidth: width, fullHeight: height };
}
