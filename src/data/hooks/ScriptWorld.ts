import type { QuickJSContext, QuickJSHandle, VmCallResult } from 'quickjs-emscripten-core';

/** 16 and 64 MB. The engine's own limit counts small pieces only. */
const MEMORY_PAGES = { initial: 256, maximum: 1024 };
/** Deep enough for lodash on any form, and far below the browser's own stack, which the engine takes from. */
const STACK_LIMIT_BYTES = 64 * 1024;
/** A function that hangs is refused for a while: lists call theirs once a row. */
const REFUSED_MS = 60_000;

const OUT_OF_MEMORY = 'out of memory';

/** Carries a call over as text. It holds on to JSON, so that no script can put something else in its place. */
const BRIDGE = '(({ parse, stringify }) => (fn) => (json) => stringify(fn(json && parse(json))))(JSON)';

/** A script engine with lodash inside ("_") and nothing of the page. All its scripts share one global object. */
export class ScriptWorld {
  /** Out of memory, or thrown out of the middle of its work: only a new world helps. */
  isBroken = false;
  private readonly functions = new Map<string, QuickJSHandle>();
  private readonly refusedUntil = new Map<string, number>();
  private readonly bridge: QuickJSHandle;
  private deadline = Infinity;

  constructor(
    private readonly vm: QuickJSContext,
    lodash: string,
    private readonly timeLimitMs: number,
  ) {
    vm.runtime.setMaxStackSize(STACK_LIMIT_BYTES);
    vm.runtime.setInterruptHandler(() => performance.now() > this.deadline);
    this.take(vm.evalCode(lodash)).dispose();
    this.bridge = this.take(vm.evalCode(BRIDGE));
  }

  /** Loads the engine, which is no part of the first download. */
  static async open(timeLimitMs: number): Promise<ScriptWorld> {
    const [{ newQuickJSWASMModuleFromVariant, newVariant }, { default: variant }, { default: lodash }] =
      await Promise.all([
        import('quickjs-emscripten-core'),
        import('@jitl/quickjs-wasmfile-release-sync'),
        import('lodash/lodash.min.js?raw'),
      ]);
    const wasmMemory = new WebAssembly.Memory(MEMORY_PAGES);
    const engine = await newQuickJSWASMModuleFromVariant(newVariant(variant, { wasmMemory }));
    return new ScriptWorld(engine.newContext(), lodash, timeLimitMs);
  }

  /** Evaluates the text of a function expression, once for each text. */
  compile(text: string): QuickJSHandle {
    const known = this.functions.get(text);
    if (known) return known;
    const { vm } = this;
    const value = this.run(text, () => vm.evalCode(`(${text.replace(/[\s;]+$/, '')}\n)`));
    const fn = value.consume(() => this.run(text, () => vm.callFunction(this.bridge, vm.undefined, value)));
    this.functions.set(text, fn);
    return fn;
  }

  /** Calls the function of a text with JSON and returns JSON. */
  call(text: string, json: string | undefined): string | undefined {
    const { vm } = this;
    const fn = this.compile(text);
    const result = this.run(text, () =>
      (json === undefined ? vm.undefined : vm.newString(json)).consume((argument) =>
        vm.callFunction(fn, vm.undefined, argument),
      ),
    );
    return result.consume((value) => (vm.typeof(value) === 'string' ? vm.getString(value) : undefined));
  }

  private run(text: string, work: () => VmCallResult<QuickJSHandle>): QuickJSHandle {
    const startedAt = performance.now();
    if (startedAt < (this.refusedUntil.get(text) ?? 0)) throw new Error('The function took too long before');
    this.deadline = startedAt + this.timeLimitMs;
    this.isBroken = true;
    const result = work();
    this.isBroken = false;
    if (performance.now() > this.deadline) this.refusedUntil.set(text, this.deadline + REFUSED_MS);
    return this.take(result);
  }

  /** The value of a result; an error becomes one of the page, free of anything that belongs to the engine. */
  private take(result: VmCallResult<QuickJSHandle>): QuickJSHandle {
    if (!result.error) return result.value;
    // With no memory left there is not even an error.
    const thrown: unknown = result.error.consume((error) => this.vm.dump(error)) ?? OUT_OF_MEMORY;
    const { name = 'Error', message = String(thrown) } = Object(thrown) as Partial<Error>;
    if (message === OUT_OF_MEMORY) this.isBroken = true;
    throw Object.assign(new Error(message), { name });
  }
}
