import { findObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from './StoreItem';

/** Reads the parent from the path, because the record's own `parentId` may date from before a move. */
export function readParent(record: StoreItem): Pick<StoreItem, 'parentId' | 'parentType'> {
  const { ancestry } = record;
  if (!ancestry || (ancestry === '/' && record.parentId)) return record;
  const [parentId, type = ''] = ancestry.slice(ancestry.lastIndexOf('/') + 1).split(':');
  return { parentId: parentId || null, parentType: findObjectType(type) ?? null };
}
