import { expect, test, vi } from 'vitest';
import { busEvent } from '~/vocabulary/eventTable';
import { EventBus } from './EventBus';

const e = busEvent<[first?: number, second?: number]>('e');
const f = busEvent('f');

function busWithCalls() {
  const calls: string[] = [];
  const listener = (name: string, result?: unknown) => () => {
    calls.push(name);
    return result;
  };
  return { bus: new EventBus('test'), calls, listener };
}

test.each<[string, (bus: EventBus, listener: (name: string, result?: unknown) => () => unknown) => void, string]>([
  [
    'calls in order, the prepended first',
    (bus, on) => bus.on(e, on('a')).on(e, on('b')).on(e, on('c'), null, true),
    'cab',
  ],
  ['false stops the later ones', (bus, on) => bus.on(e, on('a')).on(e, on('b', false)).on(e, on('c')), 'ab'],
  [
    'a one-time listener goes away although it returned false',
    (bus, on) => bus.one(e, on('a', false)).trig(e).on(e, on('b')),
    'ab',
  ],
  ['a namespace is removed from every event', (bus, on) => bus.on([e, f], '.x', on('a')).on(e, on('b')).off('.x'), 'b'],
  [
    'a function is removed from its event only within the namespace',
    (bus, on) => {
      const a = on('a');
      bus.on(e, '.x', a).on(e, '.y', a).off(e, '.x', a);
    },
    'a',
  ],
  ['one text may hold several names', (bus, on) => bus.on(busEvent('f e'), on('a')), 'a'],
  ['nothing is left after clean', (bus, on) => bus.on(e, on('a')).clean(), ''],
])('%s', (_, prepare, expected) => {
  const { bus, calls, listener } = busWithCalls();
  prepare(bus, listener);
  bus.trig(e);
  expect(calls.join('')).toBe(expected);
});

test('a listener may add, remove and raise during a delivery', () => {
  const { bus, calls, listener } = busWithCalls();
  const removed = listener('removed');
  bus.one(e, () => {
    calls.push('first');
    bus.off(e, removed);
    bus.on(e, listener('late'));
    bus.on(e, listener('late in front'), null, true);
    bus.trig(e);
    calls.push('first ends');
  });
  bus.on(e, removed).on(e, listener('last'));
  bus.trig(e);
  expect(calls).toEqual(['first', 'late in front', 'last', 'late', 'first ends', 'last']);
});

test('listeners get three values on their context, from aTrig after the current code', async () => {
  const bus = new EventBus('test');
  const context = {};
  const listener = vi.fn(function (this: unknown) {
    expect(this).toBe(context);
  });
  bus.on(e, listener, context).trig(e, 1).aTrig(e, 2, 3);
  expect(listener.mock.calls).toEqual([[1, null, null]]);
  await vi.waitFor(() => expect(listener.mock.calls[1]).toEqual([2, 3, null]));
});

test('misuse is reported, and only a namespace without its dot throws', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const bus = new EventBus('core');
  // @ts-expect-error The namespace lacks its dot.
  expect(() => bus.on(e, 'x', () => {})).toThrow("#core - broadcast can't use namespaces without '.' dot");

  const table = bus.events('group', { onA: busEvent('a'), onB: busEvent('b') });
  bus.events('group', { onC: busEvent('a') });
  expect(table).toEqual({ onA: 'group#a', onB: 'group#b' });
  bus.events('group', { onC: busEvent('c') });
  expect(table).toEqual({ onA: 'group#a', onB: 'group#b', onC: 'group#c' });
  expect(error.mock.lastCall).toContain('problems with "group". event "onC" already exists');
  error.mockRestore();
});
