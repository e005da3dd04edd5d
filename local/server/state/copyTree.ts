import { entityPath } from './entityPath.ts';
import type { Item } from './Item.ts';
import type { ItemStore } from './ItemStore.ts';
import { newId } from './newId.ts';

/** Returns copies with new ids, placed at `ancestry`: first of `source`, then of its descendants of the given types. */
export function copyTree(items: ItemStore, source: Item, ancestry: string, types: readonly string[]): Item[] {
  const below = types.flatMap((type) => items.childrenOf(source, type)).filter((item) => !items.isArchived(item));
  const [from, to] = [entityPath(source), entityPath({ ...source, ancestry })];
  const moved = [
    { ...source, ancestry },
    ...below.map((item) => ({ ...item, ancestry: to + item.ancestry!.slice(from.length) })),
  ];
  const ids = new Map(moved.map(({ id }) => [id, newId()]));
  // Ids also occur inside ancestry paths and in the fields of sheet relations, so they are replaced in the JSON text.
  const text = JSON.stringify(moved).replaceAll(/[\da-f]{24}/g, (id) => ids.get(id) ?? id);
  return JSON.parse(text) as Item[];
}
