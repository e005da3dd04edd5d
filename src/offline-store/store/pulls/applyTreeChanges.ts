/*
 * Brings the projects tree and the collections that depend on it in line with one change record.
 * New and changed items go in first, then moves, then removals with everything below them;
 * clean-up and a fresh count of totals come last. The record is used up on the way: entries of
 * `update` and `move` are deleted as they are handled, so the same record can't be applied twice.
 */
import { makeLogger } from '~/kernel/base/makeLogger';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { IdMap } from '~/vocabulary/payloads';
import { FavoriteCollection } from '../../collections/FavoriteCollection';
import { ProjectsCount } from '../../collections/ProjectsCount';
import { ProjectTasks } from '../../collections/ProjectTasks';
import { ProjectEntries } from '../../project-tree/ProjectEntries';
import { ProjectsCollection } from '../../project-tree/ProjectsCollection';
import type { StoreItem } from '../../storage/StoreItem';
import { EntitiesInChanges } from './EntitiesInChanges';
import { MainCollections } from '../MainCollections';
import type { PullData } from './PullData';
import { takeUpdates } from './takeUpdates';

const logger = makeLogger('projectsPullDataProcessor');

/** Removes descendants that the parent index misses, because an item in between is unreadable or not loaded yet. */
function removeOrphans(gone: IdMap): void {
  MainCollections.removeBelow(Object.keys(gone));
  // An item counts as an orphan if its parent can't be found and a removed id is in its path. With
  // `p` removed and folder `f` not loaded, a task at `/p:PROJECT/f:FOLDER` matches.
  const isOrphan = ({ parentId, parentType, ancestry }: StoreItem) =>
    !MainCollections.getEntity(parentId, parentType ?? '') && PathUtils.parsePath(ancestry).some(([id]) => id! in gone);
  ProjectsCollection.walkInProjects((item) => {
    if (isOrphan(item)) ProjectsCollection.markAsRemoved(item.id, ProjectsCollection.REMOVES.remove);
  });
  ProjectsCollection.cleanRemoved();
  // The ids are collected before anything is removed, because both calls below need the same list.
  const ids = [...ProjectTasks.items].filter(isOrphan).map(({ id }) => id);
  MainCollections.removeBelow(ids);
  ProjectTasks.items.remove(ids);
}

/** Applies a change record of projects, folders or plans. */
export function applyTreeChanges(record: PullData): void {
  const { moveIndexes, move, remove, erase } = record;
  ProjectEntries.prepareQu();
  // Updates come before moves, so that a move can name a parent that arrives in the same record.
  for (const changes of takeUpdates(record)) {
    if (changes.archivedDate) logger.warn('to update map is not empty');
    else ProjectsCollection.pushNewItem(changes);
  }
  // An id listed twice moves once, since its entry is deleted after the first pass: `a, b, a`
  // changes the parents of `a` and `b`.
  for (const id of moveIndexes) {
    if (move[id]) ProjectsCollection.changeParent(id, move[id]);
    delete move[id];
  }
  // An id in both maps is handled once. Without removals the walk through all projects and tasks
  // is skipped.
  const gone = { ...remove, ...erase };
  if (Object.keys(gone).length) {
    EntitiesInChanges.dropBelow(gone);
    ProjectEntries.removeProjectsByMap(gone);
    removeOrphans(gone);
  }
  ProjectsCollection.cleanFolders();
  ProjectTasks.cleanRemoved();
  ProjectsCount.updateProjectTotalCounts();
  FavoriteCollection.cleanRemoved();
  ProjectEntries.finishQuUpdate();
}
