import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

type TaskChanges = ItemChanges<'task'> & {
  /** Set when the change makes the state "opened". */
  isReopened?: boolean | null;
};

export const ProjectTaskEvents = eventTable('task', {
  onCreated: busEvent<[task: ItemChanges<'task'>]>(),
  /** Listeners get null for the id when this device made the change while offline. */
  onUpdated: busEvent<[changes: TaskChanges, serverEventId?: string]>(),
  /** `isFinal` is false for tasks that are archived, or that this user may no longer see. */
  onDeleted: busEvent<[ids: Readonly<IdMap>, isFinal?: boolean]>(),
  onBeforeDeleted: busEvent<[ids: Readonly<IdMap>]>(),
  onLocalCreated: busEvent(),
});
