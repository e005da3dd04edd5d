import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { Acl } from '~/access/Acl';
import type { IdMap } from '~/vocabulary/payloads';
import { PolicyType } from '~/vocabulary/PolicyType';

/**
 * Whether something on this path has been removed. What the user may not read does not count: the older store drops it
 * when what he may read below it moves away.
 */
export function isRemovedWith(removed: Readonly<IdMap>, path: string | null | undefined): boolean {
  const parts = PathUtils.parsePathToObjects(path);
  return parts.some(({ id, type }, index) => {
    const ancestry = parts.slice(0, index).map(PathUtils.getEntityPath).join('');
    return (
      Boolean(id && removed[id]) &&
      Acl.hasAccessByPath(PolicyType.project_read, PathUtils.getEntityPath({ id, type, ancestry }))
    );
  });
}
