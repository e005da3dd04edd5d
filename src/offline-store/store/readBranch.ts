import { makeLogger } from '~/kernel/base/makeLogger';
import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { Query } from '~/data/core/specification/Query';
import type { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../storage/StoreItem';

type Entities = TypedIdentifiable[] | TypedIdentifiable | null | undefined;

const logger = makeLogger('read-branch');

async function read(type: ObjectType, ask: (query: Query) => Promise<Entities>): Promise<StoreItem[]> {
  try {
    const answer = await ask(DomainContextProvider.queryByType(type));
    return EntityMapper.toPlainObjects([answer ?? []].flat());
  } catch (failure) {
    if (RequestUtils.isLostConnectionError(failure)) throw failure;
    // The user may lack the right to this type but still have it for the others.
    logger.warn(`no items of type ${type}`, failure);
    return [];
  }
}

async function readAll(path: string, types: readonly ObjectType[]): Promise<StoreItem[]> {
  // Lets the contexts handle the event that caused this read first, so that their caches are not stale.
  await new Promise((resolve) => setTimeout(resolve));
  await awaitStartContexts();
  const last = PathUtils.getLastPathChunk(path);
  const topType = types.find((type) => type.toLowerCase() === last.type);
  const top = topType ? await read(topType, (query) => query.getById(last.id)) : [];
  // The item may have moved since the event.
  const now = top[0] ? PathUtils.getEntityPath(top[0]) : path;
  const readBelow = (query: Query) => (now === '/' ? query.getAll() : query.getByParentPath(now));
  // No plan lies below a plan, and no task below a task.
  const typesBelow = types.filter((type) => type !== topType || ParentRelations.getChildrenTypes(type).includes(type));
  const items = top.concat(...(await Promise.all(typesBelow.map((type) => read(type, readBelow)))));
  // While the archive is shown, the responses include archived items.
  const archived = new Set(items.filter(({ archivedDate }) => archivedDate).map(({ id }) => id));
  return items
    .filter(({ id, ancestry }) => !archived.has(id) && !PathUtils.parsePath(ancestry).some(([up]) => archived.has(up!)))
    .sort((a, b) => (a.ancestry?.length ?? 0) - (b.ancestry?.length ?? 0));
}

/**
 * Reads the live items of these types at a path and below it from the server, parents first. Resolves to undefined if the
 * server could not be reached.
 */
export async function readBranch(path: string, types: readonly ObjectType[]): Promise<StoreItem[] | undefined> {
  try {
    return await readAll(path, types);
  } catch (failure) {
    logger.warn(`${path} could not be read`, failure);
    return undefined;
  }
}
