import { eventTable } from '../eventTable';

/**
 * Projects, folders and plans. Updates and copies: {id, type, ...changes}, or nothing when all are to be read anew;
 * bulk updates: the list of changed items; `onPlanVersionUpdated`: the plan's id; `beforeRemove`: {[id]: true}.
 */
export const ProjectEntriesEvents = eventTable('project-entries', {
  onPlanUpdated: 'onplu',
  onPlanVersionUpdated: 'onplvu',
  onFolderUpdated: 'onfu',
  onProjectUpdated: 'onpfu',
  onProjectBulkUpdated: 'onpbu',
  onPlanBulkUpdated: 'onPlanBulkUpdated',
  onRootProjectsUpdated: 'onRootProjectsUpdated',
  beforeRemove: 'br',
  onProjectCopy: 'onpc',
});
