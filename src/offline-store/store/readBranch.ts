import { makeLogger } from '~/kernel/base/makeLogger';
import { PathUtils } from '~/kernel/values/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/EntityMapper';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { StoreItem } from '../storage/StoreItem';

const logger = makeLogger('read-branch');

async function readType(path: string, type: string): Promise<StoreItem[]> {
  const top = PathUtils.getLastPathChunk(path);
  try {
    const query = DomainContextProvider.queryByType(type);
    const below = path === '/' ? await query.getAll() : await query.getByParentPath(path);
    const itself = top.type === type.toLowerCase() ? await query.getById(top.id) : undefined;
    return [itself ?? [], below].flat().map((entity) => EntityMapper.toPlainObject(entity));
  } catch (failure) {
    // The user may lack the right to this type, and has one to others.
    logger.warn(`no items of type ${type}`, failure);
    return [];
  }
}

/** The live items of these types at a path and below it, as the server has them now. Parents come first. */
export async function readBranch(path: string, types: readonly string[]): Promise<StoreItem[]> {
  // Meanwhile the contexts hear of the event that has led here, and forget what it has made untrue.
  await new Promise((resolve) => setTimeout(resolve));
  await awaitStartContexts();
  const items = (await Promise.all(types.map((type) => readType(path, type)))).flat();
  // While the archive is shown, the answers hold that too.
  const archived = new Set(items.filter(({ archivedDate }) => archivedDate).map(({ id }) => id));
  return items
    .filter(({ id, ancestry }) => !archived.has(id) && !PathUtils.parsePath(ancestry).some(([up]) => archived.has(up!)))
    .sort((a, b) => (a.ancestry?.length ?? 0) - (b.ancestry?.length ?? 0));
}
