/** By the next 16 bits: the length and the value of the code that they begin with. */
export type Codes = Uint16Array;

/** Reads a table of codes: how many there are of each length, then their values. */
export function readCodes(data: Uint8Array, at: number): { codes: Codes; end: number } {
  const codes = new Uint16Array(1 << 16);
  let code = 0;
  let end = at + 16;
  for (let length = 1; length <= 16; length++) {
    const span = 1 << (16 - length);
    for (let count = data[at + length - 1]!; count > 0; count--, code += span) {
      codes.fill((length << 8) | data[end++]!, code, code + span);
    }
  }
  return { codes, end };
}

/** Reads the compressed part of a JPEG bit by bit. */
export class JpegBits {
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

  /** Goes on behind the next marker. */
  restart(): void {
    this.count = 0;
    while (this.at < this.data.length && !this.isAtMarker()) this.at++;
    this.at += 2;
  }

  /** A byte 255 that belongs to the data is followed by a zero. */
  private isAtMarker(): boolean {
    return this.data[this.at] === 0xff && this.data[this.at + 1] !== 0;
  }

  /** At a marker and at the end there are only zeros. */
  private pull(): void {
    let byte = 0;
    if (!this.isAtMarker()) {
      byte = this.data[this.at] ?? 0;
      this.at += byte === 0xff ? 2 : 1;
    }
    this.bits = (this.bits << 8) | byte;
    this.count += 8;
  }
}
