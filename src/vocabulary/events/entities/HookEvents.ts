import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

/** Rules of forms. */
export const HookEvents = eventTable('hook', {
  onCreated: busEvent<[item: ItemChanges<'hook'>]>('on_hook_create'),
  onUpdated: busEvent<[changes: ItemChanges<'hook'>]>('on_hook_update'),
  onRemove: busEvent<[ids: Readonly<IdMap>]>('on_hook_remove'),
});
