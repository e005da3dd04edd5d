import type { EitherModule, QuickJSWASMModule } from 'quickjs-emscripten-core';

/** The engine's memory holds its static data, then its C stack of this size, then its heap. */
const C_STACK_BYTES = 5 * 1024 * 1024;

/**
 * The allocator (dlmalloc) begins each block with 8 bytes. The last 4 hold the block's size, and flags in the lowest
 * bits.
 */
const HEADER_BYTES = 8;
const FLAG_BITS = 0b111;
const IS_USED = 0b10;
const IS_PREVIOUS_USED = 0b01;
/** Of a free block only the beginning matters: its header and the links to other free blocks. */
const FREE_HEADER_BYTES = 32;
/** Copying a smaller gap costs less than starting another copy. */
const MIN_GAP_BYTES = 1024;
/** The unit in which a snapshot is compared with its base. */
const CHUNK_BYTES = 512;

type Range = [start: number, end: number];

/** The state of the engine between two calls: the parts of its memory that are in use and differ from `base`. */
export interface Snapshot {
  base?: Snapshot;
  parts: readonly { address: number; bytes: Uint8Array }[];
}

function contains({ parts }: Snapshot, start: number, chunk: Uint8Array): boolean {
  const part = parts.findLast(({ address }) => address <= start);
  if (!part) return false;
  const saved = part.bytes.subarray(start - part.address);
  // A plain loop: `every` takes several times as long.
  for (let index = 0; index < chunk.length; index++) if (chunk[index] !== saved[index]) return false;
  return true;
}

/**
 * Saves and restores the WebAssembly memory of the script engine. The C stack is left out, since it is empty between
 * calls. This relies on the memory layout of the engine's build: its test fails if an update of that package changes
 * the layout.
 */
export class EngineMemory {
  private readonly module: EitherModule;
  private readonly heapStart: number;

  /** Call this before the engine has a runtime: the first allocation shows where the heap starts. */
  constructor(engine: QuickJSWASMModule) {
    this.module = engine['module'];
    const first = this.module._malloc(1);
    this.module._free(first);
    this.heapStart = first - HEADER_BYTES;
  }

  /** With a `base`, only the differences from it are stored. */
  save(base?: Snapshot): Snapshot {
    const used: Range[] = [[0, this.heapStart - C_STACK_BYTES], ...this.usedHeapRanges()];
    const ranges = base ? used.flatMap((range) => this.changedRanges(range, base)) : used;
    const parts = ranges.map(([start, end]) => ({ address: start, bytes: this.module.HEAPU8.slice(start, end) }));
    return { base, parts };
  }

  /**
   * Restores a snapshot and runs `work`. Handles made since the snapshot become invalid, and must not even be disposed.
   */
  runFrom<Result>(snapshot: Snapshot, work: () => Result): Result {
    this.restore(snapshot);
    const outcome = this.keepingStackPointer(work);
    if ('error' in outcome) throw outcome.error;
    return outcome.result;
  }

  private restore({ base, parts }: Snapshot): void {
    if (base) this.restore(base);
    for (const { address, bytes } of parts) this.module.HEAPU8.set(bytes, address);
  }

  private changedRanges([start, end]: Range, base: Snapshot): Range[] {
    const changed: Range[] = [];
    for (let from = start; from < end; from += CHUNK_BYTES) {
      const to = Math.min(from + CHUNK_BYTES, end);
      if (contains(base, from, this.module.HEAPU8.subarray(from, to))) continue;
      const last = changed.at(-1);
      if (last?.[1] === from) last[1] = to;
      else changed.push([from, to]);
    }
    return changed;
  }

  /**
   * When the browser's own stack overflows inside the engine, the exception skips the code that would put the C stack
   * pointer back, and that pointer is not part of the memory. The only access to it is `cwrap`, which saves and
   * restores it around a call that has a string argument. So `work` poses as an exported function, and returns its
   * exception instead of throwing.
   */
  private keepingStackPointer<Result>(work: () => Result): { result: Result } | { error: unknown } {
    const _work = () => {
      try {
        return { result: work() };
      } catch (error) {
        return { error };
      }
    };
    try {
      return Object.assign(this.module, { _work }).cwrap('work', null, ['string'])('');
    } finally {
      // The function holds the data that the script was given.
      delete (this.module as { _work?: unknown })._work;
    }
  }

  private *usedHeapRanges(): Generator<Range> {
    const view = new DataView(this.module.HEAPU8.buffer);
    let start = this.heapStart;
    for (let block = start; ;) {
      const sizeAndFlags = view.getUint32(block + HEADER_BYTES - 4, true);
      // Free neighbours are always merged, so only the marker at the heap's end has neither flag.
      if (!(sizeAndFlags & (IS_USED | IS_PREVIOUS_USED))) return yield [start, block + HEADER_BYTES];
      const size = sizeAndFlags & ~FLAG_BITS;
      if (!size) throw new Error('The script engine has an unknown memory layout');
      if (!(sizeAndFlags & IS_USED) && size >= MIN_GAP_BYTES) {
        yield [start, block + FREE_HEADER_BYTES];
        start = block + size;
      }
      block += size;
    }
  }
}
