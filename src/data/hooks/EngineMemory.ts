import type { EitherModule, QuickJSWASMModule } from 'quickjs-emscripten-core';

/** The engine's memory holds its static data, then its C stack of this size, then its heap. */
const C_STACK_BYTES = 5 * 1024 * 1024;

/** The allocator (dlmalloc) begins each block with 8 bytes. The last 4 hold the block's size, and flags in the lowest bits. */
const HEADER_BYTES = 8;
const FLAG_BITS = 0b111;
const IS_USED = 0b10;
const IS_PREVIOUS_USED = 0b01;
/** Of a free block only the beginning matters: its header and the links to other free blocks. */
const FREE_HEADER_BYTES = 32;
/** Copying a smaller gap costs less than starting another copy. */
const MIN_GAP_BYTES = 1024;

/** The whole state of the engine between two calls, as the parts of its memory that are in use. */
export type Snapshot = readonly { address: number; bytes: Uint8Array }[];

/**
 * Saves and restores the WebAssembly memory of the script engine. The C stack is left out, since it is empty between calls.
 * This relies on the memory layout of the engine's build: run the tests of `HookEvaluator` when you update that package.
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

  save(): Snapshot {
    const ranges = [[0, this.heapStart - C_STACK_BYTES], ...this.usedHeapRanges()];
    return ranges.map(([start, end]) => ({ address: start, bytes: this.module.HEAPU8.slice(start, end) }));
  }

  /** Restores a snapshot and runs `work`. Handles made since the snapshot become invalid, and must not even be disposed. */
  runFrom<Result>(snapshot: Snapshot, work: () => Result): Result {
    for (const { address, bytes } of snapshot) this.module.HEAPU8.set(bytes, address);
    const outcome = this.keepingStackPointer(work);
    if ('error' in outcome) throw outcome.error;
    return outcome.result;
  }

  /**
   * When the browser's own stack overflows inside the engine, the exception skips the code that would put the C stack pointer
   * back, and that pointer is not part of the memory. The only access to it is `cwrap`, which saves and restores it around a
   * call that has a string argument. So `work` poses as an exported function, and returns its exception instead of throwing.
   */
  private keepingStackPointer<Result>(work: () => Result): { result: Result } | { error: unknown } {
    const _work = () => {
      try {
        return { result: work() };
      } catch (error) {
        return { error };
      }
    };
    return Object.assign(this.module, { _work }).cwrap('work', null, ['string'])('');
  }

  private *usedHeapRanges(): Generator<[start: number, end: number]> {
    const view = new DataView(this.module.HEAPU8.buffer);
    let start = this.heapStart;
    for (let block = start; ;) {
      const sizeAndFlags = view.getUint32(block + HEADER_BYTES - 4, true);
      // Free neighbours are always merged, so only the marker at the heap's end has neither flag.
      if (!(sizeAndFlags & (IS_USED | IS_PREVIOUS_USED))) return yield [start, block + HEADER_BYTES];
      const size = sizeAndFlags & ~FLAG_BITS;
      if (!(sizeAndFlags & IS_USED) && size >= MIN_GAP_BYTES) {
        yield [start, block + FREE_HEADER_BYTES];
        start = block + size;
      }
      block += size;
    }
  }
}
