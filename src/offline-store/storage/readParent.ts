import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from './StoreItem';

/** Paths have their types in capitals. */
const TYPES = new Map<string, string>(Object.values(ObjectType).map((type) => [type.toUpperCase(), type]));

/** Reads the parent from the path, because the record's own `parentId` may date from before a move. */
export function readParent(record: StoreItem): Pick<StoreItem, 'parentId' | 'parentType'> {
  const { ancestry } = record;
  if (!ancestry || (ancestry === '/' && record.parentId)) return record;
  const [parentId, type = ''] = ancestry.slice(ancestry.lastIndexOf('/') + 1).split(':');
  return { parentId: parentId || null, parentType: TYPES.get(type) ?? null };
}
