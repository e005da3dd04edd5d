import { expect, test, vi } from 'vitest';
import { ListenersCollectionClass } from './ListenersCollectionClass';

test('listeners are called from the last added to the first; false stops, and the removed are left out', () => {
  const listeners = new ListenersCollectionClass({ change: true });
  const calls: string[] = [];
  const removed = () => calls.push('removed');
  listeners.add('change', () => calls.push('first'));
  listeners.add('change', removed);
  listeners.once('change', () => listeners.getListenersCollection('change')!.remove(removed));
  listeners.callAll('change');
  listeners.add('change', () => (calls.push('last'), false));
  listeners.callAll('change');
  expect(calls).toEqual(['first', 'last']);
});

test.each([
  [
    [1, 2],
    [1, 2],
  ],
  ['text', ['text']],
  [undefined, []],
])('%j is passed on as the arguments %j', (given, received) => {
  const listeners = new ListenersCollectionClass({ change: true });
  const listener = vi.fn();
  listeners.add('change', listener);
  listeners.callAll('change', given);
  expect(listener.mock.calls).toEqual([received]);
});
