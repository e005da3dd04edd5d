import { Acl } from '~/access/Acl';
import { describeContext, usualEvents } from '~/data/core/ContextDescription';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Project } from './Project';
import { ProjectApiService } from './ProjectApiService';
import { ProjectController } from './ProjectController';
import { ProjectQuery } from './ProjectQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    project: { controller: ProjectController; query: ProjectQuery };
  }
}

const { onProjectUpdated, onProjectCopy, onProjectBulkUpdated, beforeRemove } = ProjectEntriesEvents;

export const ProjectContextClass = describeContext({
  name: ObjectType.PROJECT,
  entity: Project,
  events: {
    ...usualEvents(onProjectUpdated, beforeRemove),
    MOVE: onProjectUpdated,
    IMPORT: onProjectUpdated,
    COPY: onProjectCopy,
    BULK_UPDATE: onProjectBulkUpdated,
  },
  cache: true,
  canReadItem: ({ id, ancestry }) =>
    Acl.hasAccessByEntity('project:read', {
      id,
      type: ObjectType.PROJECT,
      ancestry: typeof ancestry === 'string' ? ancestry : undefined,
    }),
  asksServerFirst: true,
  api: ProjectApiService,
  query: ProjectQuery,
  controller: ProjectController,
});
