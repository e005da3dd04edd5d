import { Broadcast } from '~/kernel/base/Broadcast';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { ProjectsCollection } from '../project-tree/ProjectsCollection';
import { ProjectTasks } from './ProjectTasks';

const totals = new Map<string, number>();

/** How many live tasks a project has, those of the projects below it included. */
export const ProjectsCount = {
  install(): void {
    Broadcast.on([ProjectsLoadEvents._onLoaded, ProjectsLoadEvents.onStopped], () => totals.clear());
  },

  getTotalCount(projectId: string): number {
    let total = totals.get(projectId);
    if (total !== undefined) return total;
    total = ProjectTasks.byProject.count(projectId);
    ProjectsCollection.walkInChildren(projectId, ({ id, type }) => {
      total! += ProjectTasks.byProject.count(id);
      return type === ObjectType.PROJECT;
    });
    totals.set(projectId, total);
    return total;
  },

  /** Only clears the cache; `getTotalCount` counts again on demand. */
  updateProjectTotalCounts(this: void): void {
    totals.clear();
  },
};
