import { makeLogger } from '~/kernel/base/makeLogger';
import { PathUtils } from '~/kernel/values/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/EntityMapper';
import type { StoreItem } from '../storage/StoreItem';

const logger = makeLogger('read-branch');

/** The live items of a type at a path and below it, as the server has them now. */
export async function readBranch(path: string, type: string): Promise<StoreItem[]> {
  const top = PathUtils.getLastPathChunk(path);
  try {
    const query = DomainContextProvider.queryByType(type);
    const below = path === '/' ? await query.getAll() : await query.getByParentPath(path);
    const itself = top.type === type.toLowerCase() ? await query.getById(top.id) : undefined;
    return [itself ?? [], below]
      .flat()
      .map((entity) => EntityMapper.toPlainObject(entity))
      .filter(({ archivedDate }) => !archivedDate);
  } catch (failure) {
    // The user may lack the right to this type, and has one to others.
    logger.warn(`no items of type ${type}`, failure);
    return [];
  }
}
