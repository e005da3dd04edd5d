import { type Codes, JpegBits, readCodes } from './JpegBits.ts';
import { MOST_PIXELS, type Pixels } from './Pixels.ts';

/** The brightness, or one of the two colors, which may have fewer blocks. */
interface Component {
  id: number;
  across: number;
  down: number;
  /** The number of its scale. */
  table: number;
  /** The width of `plane`, in blocks. */
  stride: number;
  /** The mean of each block. */
  plane: Int16Array;
}

/** A component in one scan. */
interface Part {
  component: Component;
  mean: Codes;
  rest: Codes | undefined;
  last: number;
}

const BLOCK = 8;
const START = 0xd8;
const FRAMES = [0xc0, 0xc1, 0xc2];
const PROGRESSIVE_FRAME = 0xc2;
const [CODES, SCAN, SCALES, RESTARTS] = [0xc4, 0xda, 0xdb, 0xdd];

class JpegReader {
  private width = 0;
  private height = 0;
  private components: Component[] = [];
  private across = 1;
  private down = 1;
  private isProgressive = false;
  private restartInterval = 0;
  private readonly scales: number[] = [];
  private readonly codes: Codes[] = [];

  constructor(private readonly data: Uint8Array) {}

  read(): Pixels | undefined {
    const { data } = this;
    const unread = new Set<number>();
    for (let at = 2; data[at] === 0xff;) {
      const marker = data[at + 1]!;
      const start = at + 4;
      const end = at + 2 + this.word(at + 2);
      if (FRAMES.includes(marker)) {
        this.isProgressive = marker === PROGRESSIVE_FRAME;
        if (!this.readFrame(start)) return undefined;
        for (const { id } of this.components) unread.add(id);
      } else if (marker === CODES) this.readTables(start, end);
      else if (marker === SCALES) this.readScales(start, end);
      else if (marker === RESTARTS) this.restartInterval = this.word(start);
      else if (marker === SCAN) {
        for (const id of this.readScan(start)) unread.delete(id);
        if (!unread.size) return this.toPixels();
      }
      at = marker === SCAN ? this.findMarker(end) : end;
    }
    return undefined;
  }

  private word(at: number): number {
    return (this.data[at]! << 8) | this.data[at + 1]!;
  }

  /** The next one that does not belong to the compressed data. */
  private findMarker(at: number): number {
    const { data } = this;
    const isWithinData = () => data[at] !== 0xff || !data[at + 1] || (data[at + 1]! & 0xf8) === 0xd0;
    while (at < data.length && isWithinData()) at++;
    return at;
  }

  private readTables(at: number, end: number): void {
    while (at < end) {
      const table = readCodes(this.data, at + 1);
      this.codes[this.data[at]!] = table.codes;
      at = table.end;
    }
  }

  private readScales(at: number, end: number): void {
    while (at < end) {
      const first = this.data[at]!;
      const isWide = first > 15;
      // The first scale of a table is that of the mean.
      this.scales[first & 15] = isWide ? this.word(at + 1) : this.data[at + 1]!;
      at += isWide ? 129 : 65;
    }
  }

  private readFrame(at: number): boolean {
    const { data } = this;
    this.height = this.word(at + 1);
    this.width = this.word(at + 3);
    const count = data[at + 5]!;
    // Four components are the colors of printing.
    if (this.width * this.height > MOST_PIXELS || ![1, 3].includes(count)) return false;
    this.components = Array.from({ length: count }, (_, index) => {
      const start = at + 6 + index * 3;
      const sampling = data[start + 1]!;
      const table = data[start + 2]!;
      return {
        id: data[start]!,
        across: sampling >> 4,
        down: sampling & 15,
        table,
        stride: 0,
        plane: new Int16Array(),
      };
    });
    // Only in a damaged picture. Its number of blocks would be infinite.
    if (this.components.some(({ across, down }) => !across || !down)) return false;
    this.across = Math.max(...this.components.map(({ across }) => across));
    this.down = Math.max(...this.components.map(({ down }) => down));
    for (const component of this.components) {
      component.stride = Math.ceil(this.width / BLOCK / this.across) * component.across;
      component.plane = new Int16Array(component.stride * Math.ceil(this.height / BLOCK / this.down) * component.down);
    }
    return true;
  }

  /** Returns the ids of the components that have been read. */
  private readScan(at: number): number[] {
    const { data, across, down } = this;
    const count = data[at]!;
    const [firstValue, precision] = [data[at + 1 + 2 * count], data[at + 3 + 2 * count]!];
    const isRefinement = precision > 15;
    if (firstValue || isRefinement) return [];
    const parts = Array.from({ length: count }, (_, index): Part => {
      const component = this.components.find(({ id }) => id === data[at + 1 + index * 2])!;
      const tables = data[at + 2 + index * 2]!;
      return { component, mean: this.codes[tables >> 4]!, rest: this.codes[16 + (tables & 15)], last: 0 };
    });
    const bits = new JpegBits(data, at + 4 + 2 * count);
    // The blocks of a component that comes alone are not grouped.
    const alone = count === 1 ? parts[0]!.component : undefined;
    const columns = Math.ceil((this.width * (alone?.across ?? 1)) / across / BLOCK);
    const rows = Math.ceil((this.height * (alone?.down ?? 1)) / down / BLOCK);
    for (let group = 0; group < columns * rows; group++) {
      if (this.restartInterval && group && group % this.restartInterval === 0) {
        bits.restart();
        for (const part of parts) part.last = 0;
      }
      const column = group % columns;
      const row = Math.floor(group / columns);
      for (const part of parts) {
        const wide = alone ? 1 : part.component.across;
        const high = alone ? 1 : part.component.down;
        for (let block = 0; block < wide * high; block++) {
          const place =
            (row * high + Math.floor(block / wide)) * part.component.stride + column * wide + (block % wide);
          part.component.plane[place] = this.readMean(part, bits, precision);
        }
      }
    }
    return parts.map(({ component }) => component.id);
  }

  /** Each mean is stored as the difference from the last one. */
  private readMean(part: Part, bits: JpegBits, precision: number): number {
    const length = bits.decode(part.mean);
    const value = bits.read(length);
    const isNegative = length > 0 && value < 1 << (length - 1);
    part.last += isNegative ? value - (1 << length) + 1 : value;
    if (!this.isProgressive) this.skipRest(part.rest!, bits);
    return 128 + (part.last * this.scales[part.component.table]! * (1 << precision)) / BLOCK;
  }

  private skipRest(codes: Codes, bits: JpegBits): void {
    for (let place = 1; place < BLOCK * BLOCK; place++) {
      const code = bits.decode(codes);
      const [zeros, length] = [code >> 4, code & 15];
      if (!length && zeros < 15) return;
      place += zeros;
      bits.read(length);
    }
  }

  private toPixels(): Pixels {
    const columns = Math.ceil(this.width / BLOCK);
    const rows = Math.ceil(this.height / BLOCK);
    const pixels = new Uint8ClampedArray(columns * rows * 3);
    for (let index = 0; index < columns * rows; index++) {
      const [light, blue = 128, red = 128] = this.components.map(({ across, down, stride, plane }) => {
        const column = Math.floor(((index % columns) * across) / this.across);
        const row = Math.floor((Math.floor(index / columns) * down) / this.down);
        return plane[row * stride + column]!;
      }) as [number, number?, number?];
      const [toBlue, toRed] = [blue - 128, red - 128];
      pixels.set([light + 1.402 * toRed, light - 0.344 * toBlue - 0.714 * toRed, light + 1.772 * toBlue], index * 3);
    }
    return { width: columns, height: rows, pixels, fullWidth: this.width, fullHeight: this.height };
  }
}

/**
 * Reads a JPEG at an eighth of its size: each block of 8 × 8 pixels begins with its mean, and the rest is skipped.
 * Returns undefined for what it cannot read.
 */
export function readJpeg(data: Uint8Array): Pixels | undefined {
  return data[0] === 0xff && data[1] === START ? new JpegReader(data).read() : undefined;
}
