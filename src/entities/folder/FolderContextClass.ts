import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Folder } from './Folder';
import { FolderController } from './FolderController';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    folder: { controller: FolderController; query: Query<Folder> };
  }
}

const { onFolderUpdated, beforeRemove } = ProjectEntriesEvents;

export const FolderContextClass = describeContext({
  name: ObjectType.FOLDER,
  entity: Folder,
  events: { ...usualEvents(onFolderUpdated, beforeRemove), MOVE: onFolderUpdated },
  cache: true,
  controller: FolderController,
});
