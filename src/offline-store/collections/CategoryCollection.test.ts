import { expect, test } from 'vitest';
import { noStorage } from '../storage/noStorage';
import type { StoreItem } from '../storage/StoreItem';
import { BaseChangesAccumulator } from '../store/pulls/BaseChangesAccumulator';
import { CategoryCollection as categories } from './CategoryCollection';

test('what a change touches is stored, and no more: a category that was archived before keeps its date', () => {
  const stored: string[] = [];
  categories.items.useStorage({
    ...noStorage,
    isWorking: () => true,
    updateItems: (_all, items) => void stored.push(...items.map((item) => (item as StoreItem).id)),
  });
  categories.setNewList([
    { id: 'top', isFolder: true },
    { id: 'live', ancestry: '/top:CATEGORY' },
    { id: 'old', ancestry: '/top:CATEGORY', archivedDate: 5 },
    { id: 'other' },
  ]);
  for (const change of [
    { id: 'top', archivedDate: 9 },
    { id: 'other', name: 'Other' },
  ]) {
    const changes = new BaseChangesAccumulator();
    changes.updateItem(change);
    categories.processData(changes.getData());
  }
  expect(stored).toEqual(['top', 'live', 'other']);
  expect(categories.getItemById('old')?.archivedDate).toBe(5);
});
