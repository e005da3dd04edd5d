/*
 * Builds one table from kind to processor and registers it for the main and the archive mode.
 * Kinds whose changes reach beyond one collection, or whose records need another form, have
 * functions here; the others pass the record to the collection that names the kind. A collection
 * missing from the argument gets no processor here, so the list must be complete when this is
 * called.
 */
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { AbstractCollection } from '../../collections/AbstractCollection';
import { AssignmentsCollection } from '../../collections/AssignmentsCollection';
import { FavoriteCollection } from '../../collections/FavoriteCollection';
import { ProjectsCount } from '../../collections/ProjectsCount';
import { ProjectTasks } from '../../collections/ProjectTasks';
import { CollectionsConsts } from '../../CollectionsConsts';
import { TREE_KINDS } from '../../project-tree/TREE_KINDS';
import { applyTreeChanges } from './applyTreeChanges';
import { keepArchived } from '../keepArchived';
import { MainCollections } from '../MainCollections';
import type { PullData } from './PullData';
import { type KindProcessor, pullProcessors } from './PullDataProcessors';

export type KindCollection = Pick<AbstractCollection, 'processData'> & { options: { kind?: string } };

const { ENTITY_TYPE: KIND } = CollectionsConsts;

function applyTaskChanges(record: PullData): void {
  ProjectTasks.processData(record);
  // Only erased tasks lose their comments and files: those of an archived task can still be viewed.
  MainCollections.removeBelow(Object.keys(record.erase));
  ProjectsCount.updateProjectTotalCounts();
}

/** A change record identifies a favourite by the path of the marked item. */
function applyFavoriteChanges({ update, remove }: PullData): void {
  // Turns a map keyed by paths into one keyed by the last id, with that item's type as the value:
  // `/p:PROJECT/t:TASK` gives an entry `t`. The values of the original map are dropped.
  const kindsById = (paths: object) =>
    Object.fromEntries(
      Object.keys(paths)
        .map((path) => PathUtils.getLastPathChunk(path))
        .map(({ id, type }) => [id, type]),
    );
  FavoriteCollection.processData({ update: kindsById(update), remove: kindsById(remove) });
}

/** Registers a processor for each kind, in both modes. Most kinds go straight to their collection. */
export function registerPullProcessors(collections: readonly KindCollection[]): void {
  const own: Record<string, KindProcessor['processor']> = {
    ...Object.fromEntries(TREE_KINDS.map((kind) => [kind, applyTreeChanges])),
    [KIND.TASK]: applyTaskChanges,
    [KIND.FAVORITE]: applyFavoriteChanges,
    [KIND.ASSIGNMENT]: (record) => AssignmentsCollection.processData(record),
    // Registered with an empty body, so records of this kind change nothing.
    [KIND.CHART]() {},
  };
  for (const collection of collections) {
    // `??=` keeps an entry that exists already: the functions above win over a collection of the
    // same kind, and of two collections with one kind the first wins.
    if (collection.options.kind) own[collection.options.kind] ??= (record) => collection.processData(record);
  }
  const shownWhenArchived = new Set([...TREE_KINDS, KIND.TASK, KIND.ATTACHMENT]);
  const { main, archive } = pullProcessors;
  for (const [kind, processor] of Object.entries(own)) {
    // Task records can arrive under three types. All three share one processor, and `keepArchived`
    // gets the task kind for each.
    for (const type of kind === KIND.TASK ? [kind, KIND.PROJECT_TASK, KIND.SHEET_TASK] : [kind]) {
      main.register({ type, processor });
      archive.register({ type, processor: shownWhenArchived.has(kind) ? keepArchived(kind, processor) : processor });
    }
  }
  main.register({ type: KIND.REPORT_TEMPLATE, processor() {} });
}
