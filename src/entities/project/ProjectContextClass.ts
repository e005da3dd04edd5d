import { describeContext } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/Query';
import { ProjectEntriesEvents } from '~/vocabulary/events/ProjectEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Project } from './Project';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    project: { query: Query<Project> };
  }
}

const { onProjectUpdated, onProjectCopy, onProjectBulkUpdated, beforeRemove } = ProjectEntriesEvents;

export const ProjectContextClass = describeContext({
  name: ObjectType.PROJECT,
  entity: Project,
  events: {
    CREATE: onProjectUpdated,
    UPDATE: onProjectUpdated,
    RESTORE: onProjectUpdated,
    MOVE: onProjectUpdated,
    IMPORT: onProjectUpdated,
    COPY: onProjectCopy,
    BULK_UPDATE: onProjectBulkUpdated,
    ARCHIVE: beforeRemove,
    DELETE: beforeRemove,
  },
  cache: true,
});
