import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from './StoreItem';

/** Paths have their types in capitals. */
const TYPES = new Map<string, string>(Object.values(ObjectType).map((type) => [type.toUpperCase(), type]));

/** Reads the direct parent off the path: a parent that the record names may be the one from before a move. */
export function withParent<Item extends StoreItem>(record: Item): Item {
  const { ancestry } = record;
  if (!ancestry || (ancestry === '/' && record.parentId)) return record;
  const [parentId, type = ''] = ancestry.slice(ancestry.lastIndexOf('/') + 1).split(':');
  return { ...record, parentId: parentId || null, parentType: TYPES.get(type) ?? null };
}
