import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { nameApart } from './nameApart';

/**
 * Names a project or folder with all those above it, up to `shownId`, which the user has before him. Each building has a plan "First floor",
 * and the issues of somebody who takes the wrong one end up there.
 */
export function describePlace(id: string | null | undefined, shownId?: string | null): string {
  const names: string[] = [];
  ProjectsCollection.walkToRoot(id, (place) => place.id !== shownId && names.unshift(nameApart(place)));
  return names.join(' / ');
}
