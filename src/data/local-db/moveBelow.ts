import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { PlainItem } from '../core/entity/PlainItem';
import type { RealmDatabaseWrapper } from './RealmDatabaseWrapper';
import { RealmUtils } from './RealmUtils';

export type MovingDatabase = Pick<RealmDatabaseWrapper, 'create' | 'hasTable' | 'readByQuery'>;

/**
 * Brings the comments, files and stars of tasks that are pinned to a plan or taken off it to their new place: they are
 * found by their path. Call it before the tasks are written there, so that an app that is killed in between does it
 * again.
 *
 * They may lie at any former place: while a pin is on its way to the server, comments still come with the path of
 * before. Does nothing for types that have more than one level below them.
 */
export async function moveBelow(database: MovingDatabase, type: string, items: readonly PlainItem[]): Promise<void> {
  if (!ParentRelations.isFlat(type)) return;
  const paths = new Map<string | null, string>();
  for (const { id, ancestry } of items) {
    if (ancestry) paths.set(id, PathUtils.getEntityPath({ id, type, ancestry: ancestry as string }));
  }
  if (!paths.size) return;
  const query = RealmUtils.createQueryBelowAny(type, [...paths.keys()] as string[]);
  for (const child of ParentRelations.getChildrenTypes(type)) {
    if (!database.hasTable(child)) continue;
    const rows = (await database.readByQuery(child, { type: child, query })) as { id: string; ancestry: string }[];
    const moved = rows.flatMap(({ id, ancestry }) => {
      const path = paths.get(PathUtils.getLastPathChunk(ancestry).id);
      return path && path !== ancestry ? [{ id, ancestry: path }] : [];
    });
    if (moved.length) await database.create(child, moved);
  }
}
