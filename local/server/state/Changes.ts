import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityPath } from './entityPath.ts';
import { entityTypes } from '../entityTypes.ts';
import type { Server } from './EventFeed.ts';
import { eventValue } from './eventValue.ts';
import type { Item } from './Item.ts';
import { isWithin } from './ItemStore.ts';
import type { Space } from './Space.ts';

/** Writes records on behalf of one user, and publishes an event for each change. */
export class Changes {
  constructor(
    private readonly space: Space,
    private readonly userId: string,
    private readonly server: Server = 'main',
  ) {}

  create(item: Item, eventType: EventType = EventType.CREATE): Item {
    const writtenDate = entityTypes.get(item.type)?.keepsCreatedDate && item.createdDate;
    const created = { owner: this.userId, ...item, createdDate: writtenDate || Date.now() };
    this.space.items.put(created);
    this.announce(eventType, created, fieldsOf(created));
    return created;
  }

  update(before: Item, after: Item): Item {
    const changed = changedFields(before, after);
    if (!Object.keys(changed).length) return before;
    this.space.items.put(after);
    if (after.ancestry === before.ancestry) {
      this.announce(EventType.UPDATE, after, changed);
      return after;
    }
    this.movePaths(entityPath(before), entityPath(after));
    // A task that is pinned or unpinned changes its parent too, yet counts as updated.
    if ('points' in changed) this.announce(EventType.UPDATE, after, changed);
    else this.announce(EventType.MOVE, after, { ...changed, from: before.ancestry });
    return after;
  }

  /** Archives the item, or erases it if its type has no archive. */
  remove(item: Item): void {
    if (item.archivedDate) return;
    if (entityTypes.get(item.type)?.erases) return this.erase(item);
    const archived = { archivedDate: Date.now(), archiveInitiator: this.userId };
    this.space.items.put({ ...item, ...archived });
    this.announce(EventType.ARCHIVE, item, archived);
  }

  restore({ archivedDate: _date, archiveInitiator: _initiator, ...item }: Item): void {
    const restored = { ...item, restoredDate: Date.now() } as Item;
    this.space.items.put(restored);
    this.announce(EventType.RESTORE, restored, { archivedDate: null, archiveInitiator: null });
  }

  erase(item: Item): void {
    const path = entityPath(item);
    for (const each of [...this.space.items]) if (isWithin(each.ancestry, path)) this.space.items.remove(each);
    this.space.items.remove(item);
    this.announce(EventType.DELETE, item);
  }

  announce(eventType: EventType, item: Item, fields: object = {}): void {
    // For these two event types the app reads the ancestry from `changes`, not from the event's own field.
    if (eventType === EventType.COPY || eventType === EventType.IMPORT) fields = { ...fields, ancestry: item.ancestry };
    const personal = entityTypes.get(item.type)?.personal;
    const owner = personal && item[personal];
    // Not every change is part of a request: a plan's conversion ends later.
    this.space.saveSoon();
    this.space.feed.publish({
      eventType,
      objectType: item.type,
      objectId: item.id,
      initiator: this.userId,
      ancestry: item.ancestry,
      changes: Object.entries(fields)
        .filter(([, value]) => value !== undefined)
        .map(([field, value]) => ({ field, value: eventValue(value) })),
      server: this.server,
      audience: typeof owner === 'string' ? [owner] : undefined,
    });
  }

  /** Updates the ancestry of a moved item's descendants, and the permissions and assignments that name its path. */
  private movePaths(from: string, to: string): void {
    const movePath = (path: string) => (isWithin(path, from) ? to + path.slice(from.length) : path);
    const move = (path: unknown) => (typeof path === 'string' ? movePath(path) : path);
    this.space.feed.movePaths(movePath);
    for (const item of [...this.space.items]) {
      const ancestry = move(item.ancestry) as string | undefined;
      if (ancestry !== item.ancestry) this.space.items.put({ ...item, ancestry });
      const path = move(item.path);
      if (path !== item.path) this.replace(item, { ...item, path });
    }
  }

  /** An assignment's id contains its path, so a moved assignment is erased and created again. */
  private replace(before: Item, after: Item): void {
    if (before.type === ObjectType.ASSIGNMENT) {
      this.erase(before);
      this.create({ ...after, id: `${after.roleId as string}${after.path as string}` });
    } else {
      this.space.items.put(after);
      this.announce(EventType.UPDATE, after, fieldsOf(after));
    }
  }
}

export function fieldsOf({ id: _id, type: _type, ancestry: _ancestry, ...fields }: Item): Record<string, unknown> {
  return fields;
}

function changedFields(before: Item, after: Item): Record<string, unknown> {
  const fields = Object.keys({ ...before, ...after });
  const changed = fields.filter((field) => JSON.stringify(before[field]) !== JSON.stringify(after[field]));
  return Object.fromEntries(changed.map((field) => [field, after[field] ?? null]));
}
