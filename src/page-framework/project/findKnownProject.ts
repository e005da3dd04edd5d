import { ApplicationState } from '~/access/ApplicationState';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import type { TreeItem } from './TreeItem';

/** The current project as far as it is known without a request. Until it has been read, `ApplicationState` still has the former one. */
export function findKnownProject(): TreeItem | undefined {
  const { currentProject, currentProjectId } = ApplicationState;
  if (currentProject && currentProject.id === currentProjectId) return currentProject;
  return ProjectsCollection.getItemById(currentProjectId) as TreeItem | undefined;
}
