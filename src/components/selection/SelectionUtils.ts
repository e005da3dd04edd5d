import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import { IdentifiableUtils } from '~/kernel/values/IdentifiableUtils';
import type { TreeRecord } from './ViewRecord';

function getChildrenByIds<Item extends TreeRecord>(
  items: readonly Item[],
  ids: readonly string[] = [],
  found: Item[] = [],
): Item[] {
  const byId = IdentifiableUtils.asMap(items);
  const walk = (id: string) => {
    const item = byId.get(id);
    if (!item) return;
    found.push(item);
    if (item.isFolder) item.childrenIds?.forEach(walk);
  };
  ids.forEach(walk);
  return found;
}

function getItemsWithChildren<Item extends TreeRecord>(items: readonly Item[], roots: readonly Item[]): Item[] {
  const children = getChildrenByIds(
    items,
    roots.flatMap(({ childrenIds = [] }) => childrenIds),
  );
  return IdentifiableUtils.getByIds(items, IdentifiableUtils.getIds([...roots, ...children]));
}

const getItemsByParentId = <Item extends TreeRecord>(parentId: string, items: readonly Item[]): Item[] =>
  items.filter((item) => item.parentId === parentId);

/** Lists and trees of view records that are all in memory. */
export const SelectionUtils = {
  getParentItems: <Item extends TreeRecord>(items: readonly Item[]): Item[] =>
    items.filter(({ parentId }) => !parentId),

  getItemsByParentId,

  getItemById: <Item extends TreeRecord>(id: string, items: readonly Item[]): Item | undefined =>
    IdentifiableUtils.getById(items, id),

  getItemsBySearchValue<Item extends object>(text: string, items: readonly Item[], fields: readonly string[]): Item[] {
    const matches = ObjectSearch.createNameChecker(text);
    return items.filter((item) => ObjectSearch.searchInObjectFieldsData(item, fields, matches));
  },

  getItemsWithChildrenByParentId: <Item extends TreeRecord>(parentId: string, items: readonly Item[]): Item[] =>
    getItemsWithChildren(items, getItemsByParentId(parentId, items)),

  /** Returns the roots and all their descendants, in the order of `items`. */
  getItemsWithChildren,

  /** Depth first, and only into folders. */
  getChildrenByIds,
};
