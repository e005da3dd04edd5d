import { entityPath } from './entityPath.ts';
import type { Item } from './Item.ts';
import type { ItemStore } from './ItemStore.ts';
import { newId } from './newId.ts';

/** Copies of an item, the first, and of what lies below it, under new ids and in another place. Only the wanted types. */
export function copyTree(items: ItemStore, source: Item, ancestry: string, types: readonly string[]): Item[] {
  const below = types.flatMap((type) => items.childrenOf(source, type)).filter((item) => !items.isArchived(item));
  const [from, to] = [entityPath(source), entityPath({ ...source, ancestry })];
  const moved = [
    { ...source, ancestry },
    ...below.map((item) => ({ ...item, ancestry: to + item.ancestry!.slice(from.length) })),
  ];
  const ids = new Map(moved.map(({ id }) => [id, newId()]));
  // They name one another by their ids: in paths, and sheets in relations.
  const text = JSON.stringify(moved).replaceAll(/[\da-f]{24}/g, (id) => ids.get(id) ?? id);
  return JSON.parse(text) as Item[];
}
