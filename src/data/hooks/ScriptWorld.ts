import type { QuickJSContext, QuickJSHandle, QuickJSWASMModule, VmCallResult } from 'quickjs-emscripten-core';
import { EngineMemory, type Snapshot } from './EngineMemory';

/** 16 and 64 MB. The engine's own limit counts small allocations only. */
const MEMORY_PAGES = { initial: 256, maximum: 1024 };
/** Deep enough for lodash on any form, and far below the browser's own stack, which the engine takes from. */
const STACK_LIMIT_BYTES = 64 * 1024;
/** A function that hangs is refused for a while: lists call theirs once a row. */
const REFUSED_MS = 60_000;
/** A compiled text takes about 25 KB. Beyond this, the least recently used are dropped and compiled again on demand. */
const CACHE_BYTES = 16 * 1024 * 1024;

const OUT_OF_MEMORY = 'out of memory';

/** Passes argument and result as JSON text. It keeps its own reference to `JSON`, which a script could replace. */
const BRIDGE = '(({ parse, stringify }) => (fn, json) => stringify(fn(json && parse(json))))(JSON)';

/** Scripts were written for a browser, and a forgotten line of logging must not make a rule refuse each edit. */
const SILENT_CONSOLE = 'globalThis.console = new Proxy({}, { get: () => () => {} })';

/** The engine knows no languages: it would write "03/12/2026" and "12500.5" in each, and has no `Intl`. */
const LOCALE_TEXTS = `((write) => {
  for (const name of ['toLocaleDateString', 'toLocaleTimeString', 'toLocaleString']) {
    Date.prototype[name] = function (locales, options) { return write(name, this.getTime(), locales, options); };
  }
  Number.prototype.toLocaleString = function (locales, options) { return write('', this.valueOf(), locales, options); };
  globalThis.Intl = {
    NumberFormat: function (...how) { return { format: (value) => Number(value).toLocaleString(...how) }; },
    DateTimeFormat: function (...how) { return { format: (date) => write('format', +(date ?? Date.now()), ...how) }; },
  };
})`;
type LocaleTextArguments = [
  /** Empty for a number. */
  name: 'toLocaleDateString' | 'toLocaleTimeString' | 'toLocaleString' | 'format' | '',
  value: number,
  locales?: string | string[],
  options?: Intl.DateTimeFormatOptions & Intl.NumberFormatOptions,
];

/** The engine just after it has evaluated one text, and the handle of the text's value in that state. */
interface Script {
  snapshot: Snapshot;
  value: QuickJSHandle;
}

/**
 * A script engine with lodash inside ("_") and nothing of the page. Every call starts from a snapshot of the engine's
 * memory, so a script may change anything, and nothing of it reaches the next call: not globals, prototypes, closures,
 * pending jobs or used memory. For the same reason the handles of a call need not be disposed.
 */
export class ScriptWorld {
  private readonly memory: EngineMemory;
  private readonly vm: QuickJSContext;
  private readonly bridge: QuickJSHandle;
  private readonly pristine: Snapshot;
  /** By text, the most recently used last. */
  private readonly scripts = new Map<string, Script>();
  private readonly refusedUntil = new Map<string, number>();
  private deadline = Infinity;

  constructor(
    engine: QuickJSWASMModule,
    lodash: string,
    private readonly timeLimitMs: number,
  ) {
    this.memory = new EngineMemory(engine);
    const vm = (this.vm = engine.newContext());
    vm.runtime.setMaxStackSize(STACK_LIMIT_BYTES);
    vm.runtime.setInterruptHandler(() => performance.now() > this.deadline);
    // The handles of these functions are never disposed: if a script dropped the last reference, the page's side of the
    // function would be freed for good. The engine's own generator would be restored too, and give each call the same
    // numbers.
    const random = vm.newFunction('random', () => vm.newNumber(Math.random()));
    vm.setProp(this.take(vm.evalCode('Math')), 'random', random);
    const write = vm.newFunction('write', (...handles) => {
      const [name, value, locales, options] = handles.map((handle) => vm.dump(handle)) as LocaleTextArguments;
      if (name === 'format') return vm.newString(new Intl.DateTimeFormat(locales, options).format(value));
      const text = name ? new Date(value)[name](locales, options) : value.toLocaleString(locales, options);
      return vm.newString(text);
    });
    this.take(vm.callFunction(this.take(vm.evalCode(LOCALE_TEXTS)), vm.undefined, write));
    this.take(vm.evalCode(SILENT_CONSOLE));
    this.take(vm.evalCode(lodash));
    this.bridge = this.take(vm.evalCode(BRIDGE));
    this.pristine = this.memory.save();
  }

  /** Loads the engine, which is not part of the first download. */
  static async open(timeLimitMs: number): Promise<ScriptWorld> {
    const [{ newQuickJSWASMModuleFromVariant, newVariant }, { default: variant }, { default: lodash }] =
      await Promise.all([
        import('quickjs-emscripten-core'),
        import('@jitl/quickjs-wasmfile-release-sync'),
        import('lodash/lodash.min.js?raw'),
      ]);
    const wasmMemory = new WebAssembly.Memory(MEMORY_PAGES);
    const engine = await newQuickJSWASMModuleFromVariant(newVariant(variant, { wasmMemory }));
    return new ScriptWorld(engine, lodash, timeLimitMs);
  }

  /** Evaluates the text of a function expression, unless it is in the cache. */
  compile(text: string): Script {
    const known = this.scripts.get(text);
    const script = known ?? this.evaluate(text);
    this.scripts.delete(text);
    this.scripts.set(text, script);
    if (!known) this.trimCache();
    return script;
  }

  /** Calls the function of a text with JSON and returns JSON. */
  call(text: string, json: string | undefined): string | undefined {
    const { vm } = this;
    const { snapshot, value } = this.compile(text);
    const result = this.run(text, snapshot, () =>
      vm.callFunction(this.bridge, vm.undefined, value, json === undefined ? vm.undefined : vm.newString(json)),
    );
    return vm.typeof(result) === 'string' ? vm.getString(result) : undefined;
  }

  private evaluate(text: string): Script {
    const value = this.run(text, this.pristine, () => this.vm.evalCode(`(${text.replace(/[\s;]+$/, '')}\n)`));
    return { value, snapshot: this.memory.save(this.pristine) };
  }

  private trimCache(): void {
    let total = 0;
    for (const [text, { snapshot }] of [...this.scripts].reverse()) {
      for (const { bytes } of snapshot.parts) total += bytes.length;
      if (total > CACHE_BYTES) this.scripts.delete(text);
    }
  }

  private run(text: string, from: Snapshot, work: () => VmCallResult<QuickJSHandle>): QuickJSHandle {
    const startedAt = performance.now();
    if (startedAt < (this.refusedUntil.get(text) ?? 0)) throw new Error('The function took too long before');
    this.deadline = startedAt + this.timeLimitMs;
    try {
      return this.memory.runFrom(from, () => this.take(work()));
    } finally {
      if (performance.now() > this.deadline) this.refusedUntil.set(text, this.deadline + REFUSED_MS);
    }
  }

  /** Returns the value of a result, or throws its error as an error of the page. */
  private take(result: VmCallResult<QuickJSHandle>): QuickJSHandle {
    if (!result.error) return result.value;
    // With no memory left the engine cannot even make an error, and throws null.
    const thrown: unknown = this.vm.dump(result.error) ?? OUT_OF_MEMORY;
    const { name = 'Error', message = String(thrown) } = Object(thrown) as Partial<Error>;
    throw Object.assign(new Error(message), { name });
  }
}
