import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';

/** After these a list of projects, or the numbers beside them, may be out of date. */
export const WORKS_EVENTS = [
  ProjectTaskEvents.onCreated,
  ProjectTaskEvents.onUpdated,
  ProjectTaskEvents.onDeleted,
  ProjectEntriesEvents.onProjectUpdated,
  ProjectEntriesEvents.onProjectCopy,
  ProjectEntriesEvents.onFolderUpdated,
  ProjectEntriesEvents.onPlanUpdated,
  ProjectEntriesEvents.beforeRemove,
  UserEntriesEvents.onUserUpdated,
  OnlineCheckEvents.online,
  ...RIGHTS_EVENTS,
];
