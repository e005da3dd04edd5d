import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

/** Projects, folders and plans. An update without a payload means that all items of its type are to be read anew. */
export const ProjectEntriesEvents = eventTable('project-entries', {
  onPlanUpdated: busEvent<[changes?: ItemChanges<'plan'>]>('onplu'),
  onPlanVersionUpdated: busEvent<[planId: string]>('onplvu'),
  onFolderUpdated: busEvent<[changes?: ItemChanges<'folder'>]>('onfu'),
  onProjectUpdated: busEvent<[changes?: ItemChanges<'project'>]>('onpfu'),
  onProjectBulkUpdated: busEvent<[projects: readonly ItemChanges<'project'>[]]>('onpbu'),
  onPlanBulkUpdated: busEvent<[plans: readonly ItemChanges<'plan'>[]]>(),
  onRootProjectsUpdated: busEvent(),
  beforeRemove: busEvent<[ids: Readonly<IdMap>]>('br'),
  onProjectCopy: busEvent<[copy: ItemChanges<'project'>]>('onpc'),
});
