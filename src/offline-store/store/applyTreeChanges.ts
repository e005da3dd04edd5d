import { makeLogger } from '~/kernel/base/makeLogger';
import { FavoriteCollection } from '../collections/FavoriteCollection';
import { ProjectsCount } from '../collections/ProjectsCount';
import { ProjectTasks } from '../collections/ProjectTasks';
import { ProjectEntries } from '../project-tree/ProjectEntries';
import { ProjectsCollection } from '../project-tree/ProjectsCollection';
import { EntitiesInChanges } from './EntitiesInChanges';
import { MainCollections } from './MainCollections';
import type { PullData } from './PullData';
import { takeUpdates } from './takeUpdates';

const logger = makeLogger('projectsPullDataProcessor');

/** Applies a change record of projects, folders or plans. */
export function applyTreeChanges(record: PullData): void {
  const { moveIndexes, move, remove, erase } = record;
  ProjectEntries.prepareQu();
  for (const changes of takeUpdates(record)) {
    if (changes.archivedDate) logger.warn('to update map is not empty');
    else ProjectsCollection.pushNewItem(changes);
  }
  for (const id of moveIndexes) {
    if (move[id]) ProjectsCollection.changeParent(id, move[id]);
    delete move[id];
  }
  const gone = { ...remove, ...erase };
  if (Object.keys(gone).length) {
    EntitiesInChanges.dropBelow(gone);
    ProjectEntries.removeProjectsByMap(gone);
    // What lies below may be here without the item itself.
    MainCollections.removeBelow(Object.keys(gone));
  }
  ProjectsCollection.cleanFolders();
  ProjectTasks.cleanRemoved();
  ProjectsCount.updateProjectTotalCounts();
  FavoriteCollection.cleanRemoved();
  ProjectEntries.finishQuUpdate();
}
