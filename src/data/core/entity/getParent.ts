import { PathUtils } from '~/kernel/values/objects/PathUtils';

/**
 * For new items: the server finds the parent by its id, also when a colleague has moved it since, and the path is
 * outdated.
 */
export function getParent(ancestry: string | null | undefined): { parentId?: string; parentType?: string } {
  const { id, type } = PathUtils.getLastPathChunk(ancestry);
  return id && type ? { parentId: id, parentType: type } : {};
}
