import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { PlainItem } from '../core/entity/PlainItem';
import type { RealmDatabaseWrapper } from './RealmDatabaseWrapper';
import { RealmUtils } from './RealmUtils';

export type MovingDatabase = Pick<RealmDatabaseWrapper, 'create' | 'hasTable' | 'readByQuery'>;

/**
 * Moves the comments, files and stars of a task that is pinned to a plan or taken off it: they are found by their path. Does nothing for
 * types that have more than one level below them.
 */
export async function moveBelow(
  database: MovingDatabase,
  type: string,
  former: readonly PlainItem[],
  changed: readonly PlainItem[],
): Promise<void> {
  if (!ParentRelations.isFlat(type)) return;
  const places = new Map(changed.map(({ id, ancestry }) => [id, ancestry as string | undefined]));
  const paths = new Map<unknown, string>();
  for (const { id, ancestry } of former as readonly { id: string; ancestry?: string }[]) {
    const place = places.get(id);
    if (!ancestry || !place || place === ancestry) continue;
    paths.set(PathUtils.getEntityPath({ id, type, ancestry }), PathUtils.getEntityPath({ id, type, ancestry: place }));
  }
  if (!paths.size) return;
  const query = RealmUtils.createQueryStartWithAnyAncestry([...paths.keys()] as string[]);
  for (const child of ParentRelations.getChildrenTypes(type)) {
    if (!database.hasTable(child)) continue;
    const rows = await database.readByQuery(child, { type: child, query });
    await database.create(
      child,
      rows.map(({ id, ancestry }) => ({ id, ancestry: paths.get(ancestry) })),
    );
  }
}
