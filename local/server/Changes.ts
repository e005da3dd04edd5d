import { EventType } from '~/vocabulary/EventType';
import type { Server, StoredEvent } from './EventFeed.ts';
import type { Item } from './Item.ts';
import { entityPath } from './entityPath.ts';
import type { Space } from './Space.ts';

/** Everything that one user writes: each change of a record raises its server event. */
export class Changes {
  constructor(
    private readonly space: Space,
    private readonly userId: string,
    private readonly server: Server = 'main',
  ) {}

  create(item: Item, eventType: EventType = EventType.CREATE): Item {
    const created = { owner: this.userId, createdDate: Date.now(), ...item };
    this.space.items.put(created);
    const { id: _id, type: _type, ancestry: _ancestry, ...fields } = created;
    this.announce(eventType, created, fields);
    return created;
  }

  update(item: Item, after: Item): Item {
    const changed = changedFields(item, after);
    if (!Object.keys(changed).length) return item;
    const updated = { ...after, id: item.id, type: item.type };
    this.space.items.put(updated);
    if (updated.ancestry === item.ancestry) {
      this.announce(EventType.UPDATE, updated, changed);
      return updated;
    }
    this.moveBelow(entityPath(item), entityPath(updated));
    // A task that is pinned or unpinned changes its parent too, yet counts as updated.
    if ('points' in changed) this.announce(EventType.UPDATE, updated, changed);
    else this.announce(EventType.MOVE, updated, { ...changed, from: item.ancestry });
    return updated;
  }

  archive(item: Item): void {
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
    for (const child of this.space.items.below(entityPath(item))) this.space.items.remove(child);
    this.space.items.remove(item);
    this.announce(EventType.DELETE, item);
  }

  announce(eventType: EventType, item: Item, fields: object = {}, audience?: string[]): void {
    const event: Omit<StoredEvent, 'id' | 'createDate'> = {
      eventType,
      objectType: item.type,
      objectId: item.id,
      initiator: this.userId,
      ancestry: item.ancestry,
      changes: Object.entries(fields)
        .filter(([, value]) => value !== undefined)
        .map(([field, value]) => ({ field, value: typeof value === 'string' ? value : JSON.stringify(value) })),
      server: this.server,
      audience,
    };
    this.space.feed.publish(event);
  }

  private moveBelow(from: string, to: string): void {
    for (const child of this.space.items.below(from)) {
      this.space.items.put({ ...child, ancestry: to + child.ancestry!.slice(from.length) });
    }
  }
}

function changedFields(before: Item, after: Item): Record<string, unknown> {
  const fields = new Set([...Object.keys(before), ...Object.keys(after)]);
  const changed = [...fields].filter((field) => JSON.stringify(before[field]) !== JSON.stringify(after[field]));
  return Object.fromEntries(changed.map((field) => [field, after[field] ?? null]));
}
