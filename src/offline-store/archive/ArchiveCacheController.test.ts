import { expect, test } from 'vitest';
import { ArchiveCacheController } from './ArchiveCacheController';

test('a change is laid over the cached item, and brings no other into the cache', () => {
  const caches = new ArchiveCacheController();
  caches.addItems([{ id: 'a', type: 'category', name: 'Walls', archivedDate: 5 }]);
  caches.updateItems('category', [
    { id: 'a', name: 'Walls & roofs' },
    { id: 'b', name: 'Doors' },
  ]);
  const [item, ...others] = caches.getItems({ type: 'category' });
  expect(item).toMatchObject({ name: 'Walls & roofs', escapedName: 'Walls &amp; roofs', archivedDate: 5 });
  expect(others).toEqual([]);
});
