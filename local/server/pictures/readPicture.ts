import { createRequire } from 'node:module';
import { encodePng } from '../../sheets/encodePng.ts';
import type { StoredFile } from '../state/FileStore.ts';
import type { Pixels } from './Pixels.ts';
import { readJpeg } from './readJpeg.ts';
import { readPng } from './readPng.ts';

/** The library is loaded with the first picture: it would slow every start. */
const load = createRequire(import.meta.url);

const LONGEST_SIDE = 320;

/** Phones store a photo as the sensor lies, and write into the file how to turn it. The numbers are those of EXIF. */
const MIRRORED_ACROSS = [2, 3, 7, 8];
const MIRRORED_DOWN = [3, 4, 6, 7];
const LYING = [5, 6, 7, 8];

export interface Picture {
  /** As a browser shows it. */
  width: number;
  height: number;
  /** For lists. */
  small: StoredFile;
}

/** Each pixel becomes the mean of a square of pixels. */
function shrink({ width, height, pixels }: Pixels, orientation: number): Uint8Array<ArrayBuffer> {
  const side = Math.ceil(Math.max(width, height) / LONGEST_SIDE);
  const [across, down] = [Math.ceil(width / side), Math.ceil(height / side)];
  const isLying = LYING.includes(orientation);
  const [newWidth, newHeight] = isLying ? [down, across] : [across, down];
  const small = new Uint8Array(across * down * 3);
  for (let index = 0; index < across * down; index++) {
    const [x, y] = [index % newWidth, Math.floor(index / newWidth)];
    let [column, row] = isLying ? [y, x] : [x, y];
    if (MIRRORED_ACROSS.includes(orientation)) column = across - 1 - column;
    if (MIRRORED_DOWN.includes(orientation)) row = down - 1 - row;
    for (let channel = 0; channel < 3; channel++) {
      let sum = 0;
      for (let part = 0; part < side * side; part++) {
        const fromX = Math.min(column * side + (part % side), width - 1);
        const fromY = Math.min(row * side + Math.floor(part / side), height - 1);
        sum += pixels[(fromY * width + fromX) * 3 + channel]!;
      }
      small[index * 3 + channel] = sum / side / side;
    }
  }
  return encodePng(newWidth, newHeight, small);
}

/** Returns undefined for what is neither a JPEG nor a PNG, or is damaged. */
export async function readPicture({ content }: StoredFile): Promise<Picture | undefined> {
  const data = Buffer.from(content.buffer, content.byteOffset, content.length);
  try {
    const pixels = readJpeg(data) ?? readPng(data);
    if (!pixels?.width || !pixels.height) return undefined;
    const exif = load('exifr') as { orientation: (data: Buffer) => Promise<number | undefined> };
    const orientation = (await exif.orientation(data).catch(() => undefined)) ?? 1;
    const { fullWidth, fullHeight } = pixels;
    const [width, height] = LYING.includes(orientation) ? [fullHeight, fullWidth] : [fullWidth, fullHeight];
    return { width, height, small: { content: shrink(pixels, orientation), type: 'image/png' } };
  } catch {
    return undefined;
  }
}
