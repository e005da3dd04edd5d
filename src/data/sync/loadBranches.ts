import type { EventBus } from '~/kernel/base/EventBus';
import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { BackgroundDownloaderEvents } from '~/vocabulary/events/BackgroundDownloaderEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { PlainItem } from '../core/entity/PlainItem';
import { groupPaths } from '../core/specification/groupPaths';
import type { AsyncLoader } from './AsyncLoader';
import { mayLieInSchedules } from './mayLieInSchedules';
import type { LoadOrder } from './planEventWrites';

const { PROJECT, FOLDER, PLAN, SHEET, TASK } = ObjectType;

const TREE_TYPES: readonly string[] = [PROJECT, FOLDER, PLAN];
/** The types that other types lie in, outermost first. */
const HOLDERS: readonly string[] = [...TREE_TYPES, SHEET, TASK];

const typeOf = (path: string) => PathUtils.getLastPathChunk(path).type ?? '';
const canHold = (holder: string, type: string) => ParentRelations.getChildrenTypes(holder).includes(type as ObjectType);
const rankOf = ({ type }: LoadOrder) => (HOLDERS.includes(type) ? HOLDERS.indexOf(type) : HOLDERS.length);

/**
 * Loads what lies below many items: somebody may have restored a hundred works at once. One request reads the children
 * of many items, but what lies deeper only below a single one. So it is read level by level, unless there is too much
 * for that.
 */
export async function loadBranches(
  orders: readonly LoadOrder[],
  loader: Pick<AsyncLoader, 'loadByPath' | 'isQueueEmpty'>,
  mayRead: (type: string, path: string) => boolean,
  bus: EventBus,
): Promise<void> {
  /** The paths of what has come, by type. */
  const found = new Map(HOLDERS.map((type) => [type, new Set<string>()]));
  const note = (type: string, rows: readonly { id: string }[]) => {
    for (const { id, ancestry } of found.has(type) ? (rows as readonly PlainItem[]) : []) {
      found.get(type)!.add(PathUtils.getEntityPath({ id, type, ancestry: ancestry as string }));
    }
  };

  /** What lies in a folder or plan that the user may not read is found only by a load of the whole branch. */
  const isOpen = (top: string) => {
    const type = typeOf(top);
    const types = [type, ...ParentRelations.getDescendantTypes(type)].filter((each) => TREE_TYPES.includes(each));
    return TREE_TYPES.includes(type) && types.every((each) => mayRead(each, top));
  };
  const open = new Set(orders.flatMap(({ values }) => [...values]).filter(isOpen));
  for (const top of open) found.get(typeOf(top))!.add(top);

  /** Returns false if something may be missing. */
  const loadLevels = async (type: string, tops: readonly string[]): Promise<boolean> => {
    if (tops.some((top) => !open.has(top) || mayLieInSchedules(type as ObjectType, top))) return false;
    let requests = 0;
    let parents = HOLDERS.filter((holder) => canHold(holder, type)).flatMap((holder) => [...found.get(holder)!]);
    while (parents.length) {
      requests += groupPaths(parents).length;
      // A load that waits for the connection, or for the download of its type, has not told yet what it brings.
      if (requests >= tops.length || !loader.isQueueEmpty()) return false;
      const known = found.get(type)?.size;
      await loader.loadByPath(type, parents);
      parents = canHold(type, type) ? [...(found.get(type) ?? [])].slice(known) : [];
    }
    return loader.isQueueEmpty();
  };

  bus.on(BackgroundDownloaderEvents.onLoadByPath, note);
  try {
    for (const { type, values } of orders.toSorted((a, b) => rankOf(a) - rankOf(b))) {
      const tops = [...values];
      if (!(await loadLevels(type, tops))) for (const top of tops) await loader.loadByPath(type, top);
    }
  } finally {
    bus.off(BackgroundDownloaderEvents.onLoadByPath, note);
  }
}
