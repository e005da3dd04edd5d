import { expect, test, vi } from 'vitest';
import { noStorage } from './noStorage';
import { PersistedItems } from './PersistedItems';
import type { QueueEntry } from './QueueBuffer';
import type { StoreItem } from './StoreItem';

test('any changes leave the index with exactly what the items say', () => {
  const items = new PersistedItems<StoreItem>();
  const expected = new Map<string, string>();
  let seed = 7;
  const below = (limit: number) => (seed = (seed * 16_807) % 2_147_483_647) % limit;
  for (let step = 0; step < 3000; step++) {
    const id = `i${below(40)}`;
    const parentId = `i${below(40)}`;
    if (below(4)) {
      items.put({ id, parentId });
      expected.set(id, parentId);
    } else {
      items.remove([id]);
      expected.delete(id);
    }
  }
  expect(items.length).toBe(expected.size);
  for (let parent = 0; parent < 40; parent++) {
    const wanted = [...expected].filter(([, parentId]) => parentId === `i${parent}`).map(([id]) => id);
    expect(
      items
        .childrenOf(`i${parent}`)
        .map(({ id }) => id)
        .sort(),
    ).toEqual(wanted.sort());
  }
});

test('changes are stored one by one, a new list as a whole, and a stored list yields to newer items', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const calls: unknown[] = [];
  const note = (name: string) => (all: { length: number }, changed: readonly unknown[]) =>
    void calls.push([name, all.length, changed]);
  const storage = {
    ...noStorage,
    isWorking: () => true,
    updateItems: note('update'),
    removeItems: note('remove'),
    flushToStorage(all: readonly QueueEntry[]) {
      calls.push(['flush', all]);
      return noStorage.flushToStorage(all);
    },
  };
  const items = new PersistedItems<StoreItem>({ storage, toStored: ({ id }) => id });
  items.startOver();
  items.put({ id: 'a' });
  items.restore([{ id: 'stored' }]);
  items.flush();
  items.save([items.put({ id: 'b' })]);
  items.remove(['a', 'unknown']);
  items.remove(['unknown']);
  expect(calls).toEqual([
    ['flush', ['a']],
    ['update', 2, ['b']],
    ['remove', 1, ['a']],
  ]);
  vi.restoreAllMocks();
});
