import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '../base/EventBus';
import { AppCore } from './AppCore';
import { makeApp } from './app';
import { StartHooks } from './StartHooks';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function start(isPrevented = false) {
  const bus = new EventBus('start');
  const core = new AppCore(bus, isPrevented);
  const hooks = new StartHooks(core, bus);
  const trace: string[] = [];
  hooks.onDomReady(() => void trace.push('dom'));
  hooks.onStart(() => void trace.push('start'));
  hooks.onStartEnd(() => void trace.push('end'));
  return { core, hooks, trace };
}

test('the start waits for the document and for every release, in any order', () => {
  const { core, trace } = start();
  const [first, second] = [core.wait('first'), core.wait('second')];
  second();
  second();
  core.onDocumentReady();
  expect([trace, core.getWaitCallbacksNames()]).toEqual([['dom'], 'first']);
  first();
  first();
  expect(trace).toEqual(['dom', 'start']);
  vi.advanceTimersByTime(10);
  expect(trace).toEqual(['dom', 'start', 'end']);
});

test('releasing everything before the document is ready does not start', () => {
  const { core, trace } = start();
  core.wait('early')();
  expect(trace).toEqual([]);
  core.onDocumentReady();
  expect(trace).toEqual(['dom', 'start']);
});

test('a hook whose phase has come runs at once', () => {
  const { core, hooks, trace } = start();
  core.onDocumentReady();
  hooks.onStart(() => void trace.push('late start'));
  hooks.onStartEnd(() => void trace.push('second end'));
  expect(trace).toEqual(['dom', 'start', 'late start']);
  vi.advanceTimersByTime(10);
  expect(trace.slice(3)).toEqual(['end', 'second end']);
});

test('the page can keep the app from starting', () => {
  const { core, trace } = start(true);
  core.onDocumentReady();
  vi.advanceTimersByTime(100);
  expect(trace).toEqual(['dom']);
});

test('components are awaited along a path and defined once', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const app = makeApp(new AppCore(new EventBus('registry')));
  const found = vi.fn();
  app.onModuleDefined('outer/inner', found);
  const outer = app('outer', {}) as typeof app;
  outer('inner', 'component');
  outer('inner', 'another');
  expect(found.mock.calls).toEqual([['component']]);
  expect(outer('inner')).toBe('component');
  expect(error.mock.calls).toEqual([['Kv error: component "inner" is already defined. terminating...']]);
  error.mockRestore();
});
