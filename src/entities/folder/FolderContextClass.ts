import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/Query';
import { ProjectEntriesEvents } from '~/vocabulary/events/ProjectEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Folder } from './Folder';
import { FolderController } from './FolderController';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    folder: { controller: FolderController; query: Query<Folder> };
  }
}

export const FolderContextClass = describeContext({
  name: ObjectType.FOLDER,
  entity: Folder,
  events: usualEvents(ProjectEntriesEvents.onFolderUpdated, ProjectEntriesEvents.beforeRemove),
  cache: true,
  controller: FolderController,
});
