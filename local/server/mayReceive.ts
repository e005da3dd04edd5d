import { mainTypes, platformTypes } from './entityTypes.ts';
import type { StoredEvent } from './EventFeed.ts';
import type { ItemStore } from './ItemStore.ts';
import { Rights } from './Rights.ts';

const types = new Map([...mainTypes, ...platformTypes].map((type) => [type.type, type]));

/** An event goes to those who may read what it tells of, which may be gone by now. */
export function mayReceive(items: ItemStore, userId: string, event: StoredEvent): boolean {
  if (event.audience) return event.audience.includes(userId);
  const type = types.get(event.objectType);
  const { objectId: id, objectType, ancestry } = event;
  const item = items.get(objectType, id) ?? { id, type: objectType, ancestry };
  return !type || new Rights(items, userId).can('read', type, item);
}
