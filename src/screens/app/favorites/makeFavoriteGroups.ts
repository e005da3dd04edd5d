/*
 * Describes the four blocks of the favourites page as data: which items belong to each, how they
 * become rows, and what opening, downloading or archiving them does. The page treats the groups
 * alike and reads an absent optional method as "not offered". Row building and actions are
 * borrowed from the lists where these items normally appear.
 */
import { Acl } from '~/access/Acl';
import type { Plan } from '~/entities/plan/Plan';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import type { Project } from '~/entities/project/Project';
import type { Task } from '~/entities/task/Task';
import { describePlace } from '~/page-framework/project/describePlace';
import { ItemRules } from '~/page-framework/project/ItemRules';
import { nameApart } from '~/page-framework/project/nameApart';
import { ProjectRemoves } from '~/page-framework/project/ProjectRemoves';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { addressOf } from '~/page-framework/router/addressOf';
import { Route } from '~/page-framework/router/Route';
import { TabItemConfirm } from '~/page-framework/widgets/TabItemConfirm';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { PageId } from '~/vocabulary/PageId';
import { downloadPlan } from '../../projects/documentation/downloadPlan';
import { toDocumentRow } from '../../projects/documentation/toDocumentRow';
import { makePlacedRow } from '../../projects/works/makePlacedRow';
import { ProjectCounts } from '../../projects/works/ProjectCounts';
import { WorkActions } from '../../projects/works/WorkActions';
import { OpenEditTask } from '../../tasks/dialog/OpenEditTask';
import { makeTaskRow } from '../../tasks/list/makeTaskRow';
import { TaskActions } from '../../tasks/list/TaskActions';
import { TaskDetails } from '../../tasks/list/TaskDetails';

/**
 * Three types feed four groups. Each type is read once, and its items are then divided among the
 * groups.
 */
export const MARKED_TYPES = [ObjectType.PLAN, ObjectType.TASK, ObjectType.PROJECT] as const;

/** A block of the page. Its rows look as in the item's own list. */
export interface FavoriteGroup<Item extends TreeItem = TreeItem> {
  type: (typeof MARKED_TYPES)[number];
  /** Tells which group an item belongs to, where two groups have the same type. */
  isMember?(item: Item): boolean;
  toRow(item: Item): TreeItem;
  /** Reads what the rows show beside the items' own fields. Never rejects. */
  readDetails?(items: readonly Item[]): Promise<void>;
  /** Forgets these details. */
  forget?(): void;
  /**
   * Gets just the id, unlike the other actions, which get the whole item.
   */
  open(id: string): void;
  download?(item: Item): void;
  /**
   * Without this method the menu has no archive entry. The rights are checked by the page before
   * it calls this.
   */
  archive?(item: Item): unknown;
}

/** With "back-page", the opened page leads back here. */
const openPage = (page: PageId, place: Record<string, string>) =>
  Route.pushState(addressOf(page, { ...place, 'back-page': 'favorite' }));

/**
 * The fields after the spread replace those of the document row. Only a plan of normal status has
 * its message replaced by its place; in other states the message of the document row stays.
 */
const toPlanRow = (plan: Plan) => ({
  ...toDocumentRow(plan),
  // This line of the row is a text key, and any other text stands there as it is.
  ...(plan.status === PlanStatus.NORMAL && { statusMessage: describePlace(plan.parentId) }),
  isSelected: false,
  canSelect: true,
  canDownload: Acl.hasAccessByEntity('plan:download', plan),
  canRemove: true,
  hidden: false,
});

export function makeFavoriteGroups() {
  // Shared by the three methods of `remarks`: `readDetails` fills it, `toRow` reads it and
  // `forget` empties it. Every call of `makeFavoriteGroups` has its own.
  const taskDetails = new TaskDetails();
  const projects: FavoriteGroup<Project> = {
    type: ObjectType.PROJECT,
    isMember: ItemRules.isRoot,
    toRow: makePlacedRow,
    readDetails: (items) => ProjectCounts.update(items),
    open: (id) => openPage('project-works', { pj: id }),
  };
  const plans: FavoriteGroup<Plan> = {
    type: ObjectType.PLAN,
    toRow: toPlanRow,
    open: (id) => openPage('editor', { pl: id }),
    download: downloadPlan,
    // The plan is removed in the callback, so nothing happens until the user confirms.
    archive: (plan) => TabItemConfirm.executeOnConfirm(plan, () => void ProjectRemoves.removePlan(plan.id)),
  };
  const remarks: FavoriteGroup<Task> = {
    type: ObjectType.TASK,
    toRow: (task) => makeTaskRow(task, taskDetails),
    readDetails: (tasks) => taskDetails.update(tasks),
    forget: () => taskDetails.forget(),
    open: OpenEditTask,
    archive: (task) => TaskActions.archive([task]),
  };
  // Takes over the row, the counts and the page to open from `projects`. Its `isMember` is the
  // exact opposite, so every project falls into one of the two groups and none into both.
  const works: FavoriteGroup<Project> = {
    ...projects,
    isMember: (project) => !ItemRules.isRoot(project),
    // The name carries the date where needed, as in "Walls <2>, added 01.03.2026 9:00", so that
    // works of equal name can be distinguished.
    archive: (work) => WorkActions.archive([work], [{ name: nameApart(work) }]),
  };
  return { plans, remarks, projects, works };
}
