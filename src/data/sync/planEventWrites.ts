import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { PlainItem } from '../core/entity/PlainItem';
import type { ParsedEvent } from './ParsedEvent';

/**
 * What events only hint at: the items with these ids, all directly below these parents, or all below these paths. What
 * is stored below a moved path may include what the user may not read there.
 */
export interface LoadOrder {
  type: string;
  by: 'id' | 'parent' | 'path' | 'moved path';
  values: Set<string>;
}

export interface TypeWrites {
  /** All that is known of these items is in their events. */
  created: Set<string>;
  /** By id. */
  changed: Map<string, PlainItem>;
  removed: Map<string, PlainItem>;
}

/** The former and the new path of an item with which everything below it has moved. */
export interface BranchMove {
  type: string;
  from: string;
  to: string;
}

export interface EventWrites {
  types: ReadonlyMap<string, TypeWrites>;
  /** In the order of the events. */
  moves: readonly BranchMove[];
  loads: readonly LoadOrder[];
}

const { CREATE, UPDATE, AVATAR_UPDATE, IMPORT, MOVE, RESTORE, CLONE, COPY, CONVERSION_FINISH, ARCHIVE, DELETE } =
  EventType;

const CHANGING = new Set<EventType>([CREATE, UPDATE, AVATAR_UPDATE, IMPORT, MOVE, CONVERSION_FINISH]);
/** These events name only the top item, and not with all its fields. */
const WITH_BRANCH = new Set<EventType>([MOVE, RESTORE, CLONE, IMPORT]);
const { PROJECT, FOLDER, PLAN, SHEET, SHEET_RELATION } = ObjectType;
/** A copy of a project may bring its documents. */
const COPIED_TYPES = [PROJECT, FOLDER, PLAN, SHEET, SHEET_RELATION];

function findLoads({
  eventType,
  context: type,
  data,
}: ParsedEvent): [by: LoadOrder['by'], value: string, types: string[]][] {
  const item = data as PlainItem;
  const ancestry = item.ancestry as string | undefined;
  if (eventType === COPY) {
    // The event names the original and where its copy lies.
    return ancestry ? [['path', ancestry, [type, ...COPIED_TYPES]]] : [];
  }
  const bringsBranch = WITH_BRANCH.has(eventType);
  const path = PathUtils.getEntityPath({ id: item.id, ancestry, type });
  const below =
    ancestry && (bringsBranch || eventType === CONVERSION_FINISH) ? ParentRelations.getDescendantTypes(type) : [];
  const isFlat = ParentRelations.isFlat(type);
  return [
    ['id', item.id, bringsBranch ? [type] : []],
    [isFlat ? 'parent' : 'path', path, below],
    ['moved path', path, eventType === MOVE && item.from && !isFlat ? below : []],
  ];
}

/**
 * Plans how the events of one message change the phone's copy: one write and one removal a type, however many events
 * there are. The removals come last, and the loads after them.
 */
export function planEventWrites(events: readonly ParsedEvent[], isArchiveable: (type: string) => boolean): EventWrites {
  const types = new Map<string, TypeWrites>();
  const moves: BranchMove[] = [];
  const loads = new Map<string, LoadOrder>();
  for (const event of events) {
    const { eventType, context: type } = event;
    const item = event.data as PlainItem;
    if (!item.id) continue;
    const writes = types.get(type) ?? { created: new Set(), changed: new Map(), removed: new Map() };
    types.set(type, writes);
    const { created, changed, removed } = writes;
    const isRemoval = eventType === DELETE || (eventType === ARCHIVE && !isArchiveable(type));
    if (isRemoval) removed.set(item.id, { ...changed.get(item.id), ...item });
    else if (eventType === RESTORE) removed.delete(item.id);
    else if (CHANGING.has(eventType) || eventType === ARCHIVE) {
      const { from: _from, ...changes } = item;
      changed.set(item.id, { ...changed.get(item.id), ...(changes as PlainItem) });
    }
    if (eventType === CREATE) {
      created.add(item.id);
      removed.delete(item.id);
    }
    if (eventType === MOVE && item.from && item.ancestry) {
      const [from, to] = [item.from, item.ancestry].map((place) =>
        PathUtils.getEntityPath({ id: item.id, type, ancestry: place as string }),
      );
      moves.push({ type, from: from!, to: to! });
    }
    for (const [by, value, loaded] of findLoads(event)) {
      for (const each of loaded) {
        const key = `${each} ${by}`;
        if (!loads.has(key)) loads.set(key, { type: each, by, values: new Set() });
        loads.get(key)!.values.add(value);
      }
    }
  }
  return { types, moves, loads: [...loads.values()] };
}
