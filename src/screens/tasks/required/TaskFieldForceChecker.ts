import { onEvents } from '~/kernel/base/onEvents';
import { AppConfig } from '~/kernel/config/AppConfig';
import type { Configuration } from '~/kernel/config/Configuration';
import { Helper } from '~/kernel/Helper';
import { notify } from '~/kernel/ports/notify';
import { localStore } from '~/kernel/storage/localStore';
import { sessionStore } from '~/kernel/storage/sessionStore';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import { readPolicyHolders } from '~/entities/assignment/readPolicyHolders';
import { HasCategoriesInTask } from '~/entities/task/HasCategoriesInTask';
import type { Task } from '~/entities/task/Task';
import { UserUtils } from '~/entities/user/UserUtils';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { TaskUtils } from '../TaskUtils';
import { words } from './words';

type ImportantTaskField = NonNullable<Configuration['importantTaskFields']>[number];

const STORED_ADDRESS = 'task-field-force-check-plugin';
/** Gives a change that the user made on the way out the time to be saved. */
const CHECK_DELAY_MS = 1500;
const TASK_PAGE = 'edit-task';
/** Pages that a task opens to fill one of its fields or to take a photo. */
const HELPER_PAGES = ['select-category', 'select-user', '_kv_page1'];

/**
 * A phone remembers the task over a restart. The tabs of a browser share its local storage, and each has its own task.
 */
const getStore = () => (Helper.isNative ? localStore : sessionStore);

async function hasAllCategories(): Promise<boolean> {
  const categories = await DomainContextProvider.queryByType(ObjectType.CATEGORY).getAll();
  return categories.some((category) => !category.isFolder && !EntityUtils.isArchived(category));
}

async function canSomebodyBeAssigned(task: Task): Promise<boolean> {
  if (!Acl.hasAccessByEntity(PolicyType.task_assignUser, task)) return false;
  const holders = await readPolicyHolders(task.projectId, PolicyType.task_allowAssign);
  return [...holders].some((id) => !UserUtils.isUserDeleted(id));
}

/** Whether a field is filled in, or cannot be. */
const RULES: Readonly<Record<ImportantTaskField, (task: Task) => boolean | Promise<boolean>>> = {
  categoryIds: async (task) => (await HasCategoriesInTask(task, true)) || !(await hasAllCategories()),
  assignUsers: async (task) => Boolean(task.assignUsers?.length) || !(await canSomebodyBeAssigned(task)),
  dueDate: (task) => Boolean(task.dueDate),
};

async function findMissing(task: Task): Promise<ImportantTaskField[]> {
  // The configuration comes with the login, and may name a field that this version does not know.
  const fields = (AppConfig.importantTaskFields ?? []).filter((field) => field in RULES);
  if (!fields.length || !TaskUtils.canEditTask(task, { isOwn: await EntityUtils.isOwn(task) })) return [];
  const missing: ImportantTaskField[] = [];
  for (const field of fields) if (!(await RULES[field](task))) missing.push(field);
  return missing;
}

const warn = (fields: readonly ImportantTaskField[]) =>
  fields.forEach((field) => notify('warning', words.key(`edit-task.forceCheck.${field}`)));

/** Returns whether the user is in a task. He may leave it before the check. */
function rememberTask(): boolean {
  const isTask = Route.getAllKeys()[0] === TASK_PAGE;
  if (isTask && AppConfig.importantTaskFields?.length) getStore()(STORED_ADDRESS, Route.location());
  return isTask;
}

/** Keeps a user in a task until the fields are filled in that his organisation requires. */
export const TaskFieldForceChecker = {
  install(): void {
    const check = () =>
      TaskFieldForceChecker.monitorRoute().catch((failure: unknown) =>
        logFailure('the required fields of the task that was left could not be checked', failure),
      );
    onEvents(NavigationEvents.onPageShow, () => {
      rememberTask();
      setTimeout(() => void check(), CHECK_DELAY_MS);
    });
    // A logout clears only the local storage.
    onEvents(CalverinEvents.onLogout, () => void sessionStore.remove(STORED_ADDRESS));
  },

  /** Calls `proceed` if the user may leave the task, and otherwise names each missing field. */
  async onNavClick(task: Task, proceed: () => void): Promise<void> {
    let missing: ImportantTaskField[] = [];
    try {
      missing = await findMissing(task);
    } catch (failure) {
      // Without an answer nobody could leave the task.
      logFailure('the required fields of a task could not be checked', failure);
    }
    if (missing.length) warn(missing);
    else proceed();
  },

  /** Leads a user back who has left the page of a task by its address. */
  async monitorRoute(): Promise<void> {
    if (!AppConfig.importantTaskFields?.length || rememberTask()) return;
    const store = getStore();
    const [page = ''] = Route.getAllKeys();
    const address = store<string>(STORED_ADDRESS);
    // With "bind-task", the plan editor is open to pin the task.
    if (!address || HELPER_PAGES.includes(page) || RouteCommander.isExist('bind-task')) return;
    const task = await TaskUtils.getTaskById(/\/task-id=([^/]+)/.exec(address)?.[1]);
    const missing = task ? await findMissing(task) : [];
    if (!missing.length) return void store.remove(STORED_ADDRESS);
    // The user may be filling in a new task in a dialog by now. The next change of the page leads him back.
    if (Route.isCovered()) return;
    Route.pushState(address);
    warn(missing);
  },
};
