import { MOST_PIXELS, type Pixels } from './Pixels.ts';

interface Component {
  id: number;
  across: number;
  down: number;
  quantization: number;
  /** Of `plane`, in blocks. */
  stride: number;
  /** The mean brightness of each block of 8 × 8 pixels. */
  plane: Int16Array;
}

/** The length and the value of the code that a word of 16 bits begins with. */
type Codes = Uint16Array;

const BLOCK = 8;
const [SOF0, SOF1, SOF2, DHT, SOS, DQT, DRI] = [0xc0, 0xc1, 0xc2, 0xc4, 0xda, 0xdb, 0xdd];

function readCodes(data: Uint8Array, at: number): { codes: Codes; end: number } {
  const codes = new Uint16Array(1 << 16);
  let [code, value] = [0, at + 16];
  for (let length = 1; length <= 16; length++) {
    const span = 1 << (16 - length);
    for (let count = data[at + length - 1]!; count > 0; count--, code += span) {
      codes.fill((length << 8) | data[value++]!, code, code + span);
    }
  }
  return { codes, end: value };
}

class BitReader {
  private bits = 0;
  private count = 0;

  constructor(
    private readonly data: Uint8Array,
    private at: number,
  ) {}

  read(length: number): number {
    while (this.count < length) this.pull();
    this.count -= length;
    return (this.bits >>> this.count) & ((1 << length) - 1);
  }

  decode(codes: Codes): number {
    while (this.count < 16) this.pull();
    const found = codes[(this.bits >>> (this.count - 16)) & 0xffff]!;
    this.count -= found >> 8;
    return found & 0xff;
  }

  /** The next part begins behind the next marker. */
  restart(): void {
    this.count = 0;
    while (this.at < this.data.length && !this.isAtMarker()) this.at++;
    this.at += 2;
  }

  private isAtMarker(): boolean {
    return this.data[this.at] === 0xff && this.data[this.at + 1] !== 0;
  }

  /** The data end with a marker, after which there are only zeros. */
  private pull(): void {
    const byte = this.isAtMarker() ? 0 : (this.data[this.at] ?? 0);
    if (!this.isAtMarker()) this.at += byte === 0xff ? 2 : 1;
    this.bits = (this.bits << 8) | byte;
    this.count += 8;
  }
}

/**
 * Reads a JPEG at an eighth of its size: each block of 8 × 8 pixels begins with its mean, and the rest is skipped. Returns
 * undefined for what it does not know, such as the colors of printing.
 */
export function readJpeg(data: Uint8Array): Pixels | undefined {
  if (data[0] !== 0xff || data[1] !== 0xd8) return undefined;
  const word = (at: number) => (data[at]! << 8) | data[at + 1]!;
  const scales: number[] = [];
  const codes: Codes[] = [];
  let components: Component[] = [];
  let [width, height, interval, isProgressive] = [0, 0, 0, false];

  function readFrame(at: number): boolean {
    [height, width] = [word(at + 1), word(at + 3)];
    if (!width || !height || width * height > MOST_PIXELS) return false;
    components = Array.from({ length: data[at + 5]! }, (_, index) => {
      const [id, sampling, quantization] = data.subarray(at + 6 + index * 3) as unknown as [number, number, number];
      return { id, across: sampling >> 4, down: sampling & 15, quantization, stride: 0, plane: new Int16Array() };
    });
    const [across, down] = [mostAcross(), mostDown()];
    for (const component of components) {
      component.stride = Math.ceil(width / BLOCK / across) * component.across;
      component.plane = new Int16Array(component.stride * Math.ceil(height / BLOCK / down) * component.down);
    }
    return [1, 3].includes(components.length) && across > 0 && down > 0;
  }
  const mostAcross = () => Math.max(...components.map((component) => component.across));
  const mostDown = () => Math.max(...components.map((component) => component.down));

  /** Returns false if the scan refines blocks that were read before. */
  function readScan(at: number): boolean {
    const count = data[at]!;
    const [start, , precision] = data.subarray(at + 1 + 2 * count);
    if (start || precision! >> 4) return false;
    const scanned = Array.from({ length: count }, (_, index) => {
      const [id, tables] = [data[at + 1 + index * 2], data[at + 2 + index * 2]!];
      const component = components.find((each) => each.id === id)!;
      return { component, mean: codes[tables >> 4]!, rest: codes[16 + (tables & 15)], last: 0 };
    });
    const bits = new BitReader(data, at + 4 + 2 * count);
    const [only] = scanned.length === 1 ? scanned : [];
    const [across, down] = [mostAcross(), mostDown()];
    // The blocks of a component that comes alone are not grouped.
    const columns = Math.ceil((width * (only ? only.component.across : 1)) / across / BLOCK);
    const rows = Math.ceil((height * (only ? only.component.down : 1)) / down / BLOCK);

    function readBlock(part: (typeof scanned)[0], column: number, row: number): void {
      const length = bits.decode(part.mean);
      const difference = bits.read(length);
      part.last += length && difference < 1 << (length - 1) ? difference - (1 << length) + 1 : difference;
      const { plane, stride, quantization } = part.component;
      plane[row * stride + column] = 128 + (part.last * scales[quantization]! * (1 << (precision! & 15))) / BLOCK;
      for (let place = 1; !isProgressive && place < BLOCK * BLOCK; place++) {
        const code = bits.decode(part.rest!);
        if (!(code & 15) && code >> 4 < 15) break;
        place += code >> 4;
        bits.read(code & 15);
      }
    }

    for (let index = 0; index < columns * rows; index++) {
      if (interval && index && index % interval === 0) {
        bits.restart();
        for (const part of scanned) part.last = 0;
      }
      const [column, row] = [index % columns, Math.floor(index / columns)];
      for (const part of scanned) {
        const { across: wide, down: high } = only ? { across: 1, down: 1 } : part.component;
        for (let block = 0; block < wide * high; block++) {
          readBlock(part, column * wide + (block % wide), row * high + Math.floor(block / wide));
        }
      }
    }
    return true;
  }

  function toPixels(): Pixels {
    const [columns, rows] = [Math.ceil(width / BLOCK), Math.ceil(height / BLOCK)];
    const pixels = new Uint8ClampedArray(columns * rows * 3);
    const [across, down] = [mostAcross(), mostDown()];
    for (let index = 0; index < columns * rows; index++) {
      const [light, blue, red] = components.map((component) => {
        const column = Math.floor(((index % columns) * component.across) / across);
        return component.plane[
          Math.floor((Math.floor(index / columns) * component.down) / down) * component.stride + column
        ]!;
      }) as [number, number?, number?];
      const [toBlue, toRed] = [(blue ?? 128) - 128, (red ?? 128) - 128];
      pixels.set([light + 1.402 * toRed, light - 0.344 * toBlue - 0.714 * toRed, light + 1.772 * toBlue], index * 3);
    }
    return { width: columns, height: rows, pixels, fullWidth: width, fullHeight: height };
  }

  const missing = new Set<number>();
  for (let at = 2; at < data.length;) {
    const [marker, length, start] = [data[at + 1]!, word(at + 2), at + 4];
    const end = at + 2 + length;
    if (data[at] !== 0xff || !length) return undefined;
    if (marker === SOF0 || marker === SOF1 || marker === SOF2) {
      if (!readFrame(start)) return undefined;
      isProgressive = marker === SOF2;
      for (const { id } of components) missing.add(id);
    } else if (marker === DHT) {
      for (let table = start; table < end;) {
        const read = readCodes(data, table + 1);
        codes[data[table]!] = read.codes;
        table = read.end;
      }
    } else if (marker === DQT) {
      for (let table = start; table < end; table += data[table]! >> 4 ? 129 : 65) {
        scales[data[table]! & 15] = data[table]! >> 4 ? word(table + 1) : data[table + 1]!;
      }
    } else if (marker === DRI) interval = word(start);
    else if (marker === SOS) {
      if (readScan(start))
        for (let index = 0; index < data[start]!; index++) missing.delete(data[start + 1 + index * 2]!);
      if (!missing.size) return toPixels();
      at = end;
      while (at < data.length && (data[at] !== 0xff || !data[at + 1] || (data[at + 1]! & 0xf8) === 0xd0)) at++;
      continue;
    }
    at = end;
  }
  return undefined;
}
