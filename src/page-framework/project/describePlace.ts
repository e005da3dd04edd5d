import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { nameApart } from './nameApart';

/**
 * Names a project or folder with all those above it, up to `shownId`, which the user has before him. Each building may
 * have a plan "First floor".
 */
export const describePlace = (id: string | null | undefined, shownId?: string | null): string =>
  listPlaceNames(id, shownId).join('');

/** The same, with each name apart, so that a long one can be shortened. A slash ends all but the last. */
export function listPlaceNames(id: string | null | undefined, shownId?: string | null): string[] {
  const names: string[] = [];
  ProjectsCollection.walkToRoot(id, (place) => {
    if (place.id === shownId) return false;
    names.unshift(names.length ? `${nameApart(place)} / ` : nameApart(place));
  });
  return names;
}
