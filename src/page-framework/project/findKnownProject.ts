import { ApplicationState } from '~/access/ApplicationState';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import type { TreeItem } from './TreeItem';

/**
 * A project as far as it is known without a request. `ApplicationState` has the former one until it has read the next.
 */
export function findKnownProject(id = ApplicationState.currentProjectId): TreeItem | undefined {
  const { currentProject } = ApplicationState;
  return currentProject && currentProject.id === id ? currentProject : (ProjectsCollection.getItemById(id) as TreeItem);
}
