import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { IdMap } from '~/vocabulary/payloads';

/** Whether something on this path has been removed. Nothing announces the removal of what lies below. */
export const isRemovedWith = (removed: Readonly<IdMap>, path: string | null | undefined): boolean =>
  PathUtils.parsePathToObjects(path).some(({ id }) => Boolean(id && removed[id]));
