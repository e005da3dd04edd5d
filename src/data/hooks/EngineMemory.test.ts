import variant from '@jitl/quickjs-wasmfile-release-sync';
import { newQuickJSWASMModuleFromVariant } from 'quickjs-emscripten-core';
import { expect, test } from 'vitest';
import { EngineMemory, type Snapshot } from './EngineMemory';

const sizeOf = ({ parts }: Snapshot) => parts.reduce((sum, { bytes }) => sum + bytes.length, 0);

// If this fails after an update of the engine, check the layout that the constants of `EngineMemory` describe.
test('a snapshot holds the whole state of the engine, and little else', async () => {
  const engine = await newQuickJSWASMModuleFromVariant(variant);
  const memory = new EngineMemory(engine);
  const vm = engine.newContext();
  const evaluate = (code: string): unknown => vm.dump(vm.unwrapResult(vm.evalCode(code)));
  const base = memory.save();
  evaluate('var freed = new Uint8Array(1e6), rows = Array.from({ length: 500 }, (_, id) => ({ id })); freed = null');
  const changed = memory.save(base);
  expect(sizeOf(base)).toBeLessThan(300_000);
  expect(sizeOf(changed)).toBeLessThan(sizeOf(base));

  const afterWipe = (snapshot: Snapshot, code: string) => {
    engine['module'].HEAPU8.fill(0xff);
    return memory.runFrom(snapshot, () => evaluate(code));
  };
  expect(afterWipe(changed, 'rows.at(-1).id + new Uint8Array(8e6).at(-1)')).toBe(499);
  expect(afterWipe(base, 'typeof rows')).toBe('undefined');
});
