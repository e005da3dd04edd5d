/*
 * Loads a made-up site with a tree of 20,000 items, 50,000 tasks and 100,000 attachments into the
 * offline store and times the load, then a search, an access check and a sort. Items are generated
 * level by level, each level taking its paths from the one above, and are served by fakeSite. The
 * entries after the two loads fill nothing themselves; they work on what the store already holds.
 */
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { AttachmentsCollection } from '~/offline-store/collections/AttachmentsCollection';
import { ProjectTasks } from '~/offline-store/collections/ProjectTasks';
import { fakeSite } from '~/offline-store/fakeSite.testing';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import type { StoreItem } from '~/offline-store/storage/StoreItem';
import { AppStore } from '~/offline-store/store/AppStore';
import { splitStructuresByCollections } from '~/offline-store/store/pulls/splitStructuresByCollections';
import { SyncEntityTree } from '~/offline-store/store/SyncEntityTree';
import type { Bench } from '../Bench.ts';
import { longestHalt } from '../longestHalt.ts';

const TASKS = 50_000;

/**
 * Runs on through all calls of below, so that no two items share an id; 255 becomes 5f3a, eighteen
 * zeros and ff.
 */
let made = 0;

/** Spread evenly over the parents, with ids as long as the server's. */
function below(parents: readonly StoreItem[], type: string, count: number): StoreItem[] {
  return Array.from({ length: count }, (_, index) => ({
    id: `5f3a${(made++).toString(16).padStart(20, '0')}`,
    type,
    ancestry: PathUtils.getEntityPath(parents[index % parents.length]),
    name: `${type} ${(index * 7919) % count}`,
    owner: 'me',
    createdDate: 1_700_000_000_000 + ((index * 7919) % count),
  }));
}

const root = fakeSite.item('root:project');
const houses = below([root], 'project', 99);
const floors = below(houses, 'project', 1900);
const folders = below(floors, 'folder', 4000);
const plans = below(folders, 'plan', 14_000);
/**
 * 1 + 99 + 1900 + 4000 + 14,000 make the 20,000 items; the sheets, one to a plan, stay out of it.
 */
const tree = [root, ...houses, ...floors, ...folders, ...plans];
const sheets = below(plans, 'sheet', plans.length);
/**
 * Spread over 14,000 sheets and 1900 floors, which gives a parent three or four tasks.
 */
const tasks = below([...sheets, ...floors], 'task', TASKS);

fakeSite.install();
fakeSite.serve([...tree, ...sheets, ...tasks, ...below(tasks, 'attachment', 100_000)]);

/**
 * A load or a search that stops short would pass for a fast one, so a wrong count throws.
 */
function check(count: number, wanted: number): void {
  if (count !== wanted) throw new Error(`${count} in place of ${wanted}`);
}

async function load(): Promise<void> {
  await fakeSite.logInAgain();
  check(AttachmentsCollection.count, 100_000);
}

/**
 * Parsing the chunks is part of this time, and the three lists are then set without a pause, which
 * gives the halt to compare with.
 */
function loadInOneGo(): void {
  const lists = splitStructuresByCollections(fakeSite.chunks.flatMap((chunk) => JSON.parse(chunk).structures));
  ProjectsCollection.setNewList(lists.projects!);
  ProjectTasks.setNewList(lists.tasks!);
  AttachmentsCollection.setNewList(lists.attachments!);
}

const inOneGo = 'the same lists handed over in one go';

export const olderStore: Bench[] = [
  {
    name: 'store: 20,000 + 50,000 + 100,000 items, longest halt',
    unit: 'ms',
    limit: 50,
    run: () => longestHalt(load),
    baseline: { name: inOneGo, run: () => longestHalt(loadInOneGo) },
  },
  { name: 'store: the same load, whole time', run: load, baseline: { name: inOneGo, run: loadInOneGo } },
  {
    name: 'store: all 50,000 tasks below a root project',
    limit: 20,
    run: async () => {
      const found = await new Promise<unknown[]>((onLoaded) =>
        AppStore.getProjectTasks({ projectId: root.id, onLoaded }),
      );
      check(found.length, TASKS);
    },
    baseline: {
      name: 'a walk to the root from each task',
      run: () =>
        SyncEntityTree.collectEntities('task', ({ id }) =>
          SyncEntityTree.isDescendantOf(id, 'task', root.id, 'project'),
        ),
    },
  },
  {
    name: 'store: what a user of one house may not read',
    limit: 500,
    run() {
      // Lets through only paths that hold the id of the first house. It stays set after the run,
      // and the baseline sets no rule of its own.
      fakeSite.mayRead = (path) => path.includes(houses[0]!.id);
      return ProjectsCollection.getUnreadable();
    },
    baseline: {
      name: 'the check of each item by itself',
      run: () => tree.filter(({ id }) => !ProjectsCollection.canRead(id)),
    },
  },
  {
    name: 'store: 20,000 tree items sorted by path',
    limit: 500,
    run: () => ProjectsCollection.separateByTypes(tree, 'path'),
    baseline: {
      name: 'their bare names, by Intl.Collator',
      // map returns a new array, so sorting it leaves tree alone.
      run: () => tree.map(({ name }) => name as string).sort(new Intl.Collator('ru', { numeric: true }).compare),
    },
  },
];
