import { makeLogger } from '~/kernel/base/makeLogger';
import { awaitEntityUpdate } from '~/kernel/ports/awaitEntityUpdate';
import { isCopyCurrent } from '~/kernel/ports/isCopyCurrent';
import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import type { PathPart } from '~/kernel/values/objects/PathPart';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { isFromProxy } from '~/server/rest/failures/isFromProxy';
import { isRequestFailure } from '~/server/rest/failures/isRequestFailure';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { FieldSpecification } from '~/data/core/specification/FieldSpecification';
import { groupPaths } from '~/data/core/specification/groupPaths';
import { Operators } from '~/data/core/specification/Operators';
import type { Query } from '~/data/core/specification/Query';
import type { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { mayLieInSchedules } from '~/data/sync/mayLieInSchedules';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../storage/StoreItem';

interface Branches {
  /** Parents first. */
  items: StoreItem[];
  /**
   * To be asked for again: the server can be reached, but did not answer for these types or for one above them, or a
   * phone's copy was not up to date.
   */
  unreadTypes: readonly ObjectType[];
}

const LOST_PAUSE_MS = 2000;
const BUSY_PAUSE_MS = 10_000;
/** After this many failed reads of a type, the items of the other types are shown without it. */
const TRIES = 5;

const logger = makeLogger('read-branch');

/** Adds the type to `failed` if the server may answer later. */
async function read(
  type: ObjectType,
  ask: (query: Query) => Promise<TypedIdentifiable[]>,
  failed: ObjectType[],
  triesLeft = TRIES,
): Promise<StoreItem[]> {
  try {
    return EntityMapper.toPlainObjects(await ask(DomainContextProvider.queryByType(type)));
  } catch (failure) {
    const isLost = RequestUtils.isLostConnectionError(failure);
    if (isLost && !OnlineCheck.isOnline()) throw failure;
    // If this threw, the caller would read again after the next connection check. While the checks succeed and the
    // requests fail, it would never pause.
    const { isBusyStatus, isServerErrorStatus } = RequestUtils;
    const status = isRequestFailure(failure) && failure.status;
    const mayAnswer = isLost || isBusyStatus(status) || isServerErrorStatus(status);
    // Some proxies put their own words in place of each refusal, so these are not asked for without end.
    if ((mayAnswer || isFromProxy(failure)) && triesLeft > 1) {
      await new Promise((resolve) => setTimeout(resolve, isLost ? LOST_PAUSE_MS : BUSY_PAUSE_MS));
      return read(type, ask, failed, triesLeft - 1);
    }
    if (mayAnswer) failed.push(type);
    // After another failure the other types are still shown: the user may only lack the right to this one.
    logger.warn(`no items of type ${type}`, failure);
    return [];
  }
}

const askBelow = (path: string) => (query: Query) => (path === '/' ? query.getAll() : query.getByParentPath(path));
const askDirectlyBelow = (parents: readonly string[]) => (query: Query) =>
  query.getWhere(new FieldSpecification('ancestry', Operators.ANY_OF, parents));

/**
 * One request can read the children of many items, but what lies deeper only below a single one. So what is below the
 * branches is read level by level, and a type of which there is too much for that is read branch by branch.
 */
async function readLevels(
  branches: readonly string[],
  types: readonly ObjectType[],
  failed: ObjectType[],
): Promise<StoreItem[][]> {
  const found = types.map((type) => ({ type, items: new Map<string, StoreItem>(), requests: 0, isComplete: false }));
  const mostRequests = branches.length / 2;
  let parents = branches;

  const readLevel = async (ofType: (typeof found)[number]): Promise<StoreItem[]> => {
    const { type, items } = ofType;
    const isParent = ({ type: above }: PathPart) => ParentRelations.getChildrenTypes(above ?? '').includes(type);
    const groups = groupPaths(parents.filter((path) => isParent(PathUtils.getLastPathChunk(path))));
    if (!groups.length || ofType.isComplete) return [];
    ofType.requests += groups.length;
    // The comments on a schedule come with it, when all data are loaded. No page shows them without it.
    const mayBeInSchedules = type !== ObjectType.COMMENT && mayLieInSchedules(type, branches[0]!);
    ofType.isComplete = mayBeInSchedules || ofType.requests > mostRequests;
    const level = new Map<string, StoreItem>();
    for (const ask of ofType.isComplete ? branches.map(askBelow) : groups.map(askDirectlyBelow)) {
      if (failed.includes(type)) break;
      for (const item of await read(type, ask, failed)) if (!items.has(item.id)) level.set(item.id, item);
    }
    for (const [id, item] of level) items.set(id, item);
    return [...level.values()];
  };

  while (parents.length) parents = (await Promise.all(found.map(readLevel))).flat().map(PathUtils.getEntityPath);
  return found.map(({ items }) => [...items.values()]);
}

async function readAll(paths: readonly string[], types: readonly ObjectType[]): Promise<Branches> {
  // The contexts hear of the event that has caused this read a moment later than the store. Until then their caches and
  // the phone's copy, which stands in for the server, are stale.
  await new Promise((resolve) => setTimeout(resolve));
  await awaitStartContexts();
  await awaitEntityUpdate();
  const wasCurrent = isCopyCurrent();
  const chunks = paths.map(PathUtils.getLastPathChunk);
  const topType = types.find((type) => type.toLowerCase() === chunks[0]?.type);
  const failed: ObjectType[] = [];
  const tops = topType ? await read(topType, (query) => query.getByIds(chunks.map(({ id }) => id!)), failed) : [];
  if (failed.length) return { items: [], unreadTypes: types };
  // The items may have moved since the event.
  const places = new Map(tops.map((top) => [top.id, PathUtils.getEntityPath(top)]));
  const now = paths.map((path, index) => places.get(chunks[index]!.id!) ?? path);
  // No plan lies below a plan, and no task below a task.
  const typesBelow = types.filter((type) => type !== topType || ParentRelations.getChildrenTypes(type).includes(type));
  const below = await (now.length > 1
    ? readLevels(now, typesBelow, failed)
    : Promise.all(typesBelow.map((type) => read(type, askBelow(now[0]!), failed))));
  // An item is stored after its parent.
  const unread = new Set(failed.flatMap((type) => [type, ...ParentRelations.getDescendantTypes(type)]));
  const items = tops.concat(...below.filter((_, index) => !unread.has(typesBelow[index]!)));
  // While the archive is shown, the responses include archived items.
  const archived = new Set(items.filter(({ archivedDate }) => archivedDate).map(({ id }) => id));
  const live = items
    .filter(({ id, ancestry }) => !archived.has(id) && !PathUtils.parsePath(ancestry).some(([up]) => archived.has(up!)))
    .sort((a, b) => (a.ancestry?.length ?? 0) - (b.ancestry?.length ?? 0));
  // The top item is read again too, since it may move meanwhile.
  if (topType && failed.length) unread.add(topType);
  // Answers may have come from the copy, which then lacks part of the branch, or has it as it was.
  const isWhole = wasCurrent && isCopyCurrent();
  return { items: live, unreadTypes: isWhole ? types.filter((type) => unread.has(type)) : types };
}

/**
 * Reads the live items of these types at a path and below it from the server. Several paths must lead to items of one
 * type, and `types` must then name that type and all that can lie below it. Resolves to undefined if the server could
 * not be reached.
 */
export async function readBranches(
  paths: readonly string[],
  types: readonly ObjectType[],
): Promise<Branches | undefined> {
  try {
    return await readAll(paths, types);
  } catch (failure) {
    logger.warn(`${paths.join()} could not be read`, failure);
    return undefined;
  }
}
