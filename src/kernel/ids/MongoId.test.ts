import { afterEach, expect, test, vi } from 'vitest';
import { createBrowserStorage } from '../storage/createBrowserStorage';
import { MongoIdClass } from './MongoId';

const store = createBrowserStorage('mongo-id-test', sessionStorage);
store.setPrefix('mongo-id-test-');

afterEach(() => {
  store.remove('machineId');
  vi.useRealTimers();
});

test('ids carry the time and the machine, and differ within a moment', () => {
  vi.useFakeTimers({ now: 1_700_000_000_999 });
  store('machineId', 'c');
  const maker = new MongoIdClass(store);
  const ids = Array.from({ length: 1000 }, () => maker.create());
  for (const id of ids) expect(id).toMatch(/^6553f1000c[\da-f]{4}4[01][89ab][\da-f]{7}$/);
  expect(new Set(ids).size).toBe(1000);
});

test('a device keeps the machine that it made, whatever is stored meanwhile', () => {
  const maker = new MongoIdClass(store);
  const machine = maker.create().slice(8, 10);
  expect(new MongoIdClass(store).create().slice(8, 10)).toBe(machine);
  store('machineId', 'no number');
  expect(maker.create().slice(8, 10)).toBe(machine);
  expect(new MongoIdClass(store).create().slice(8, 10)).toBe('00');
});
