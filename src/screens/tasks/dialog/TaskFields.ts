import { IdentifiableUtils } from '~/kernel/values/IdentifiableUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Category } from '~/entities/category/Category';
import type { Plan } from '~/entities/plan/Plan';
import { Task } from '~/entities/task/Task';
import { UserMapper, type UserSelectionItem } from '~/entities/user/UserMapper';
import { UserUtils } from '~/entities/user/UserUtils';
import type { PathItem } from '~/page-framework/project/path/BaseParentPathPresenter';
import { ShortProjectParentPathPresenter } from '~/page-framework/project/path/ShortProjectParentPathPresenter';
import { ObjectType } from '~/vocabulary/ObjectType';

/** What the dialog shows of the entities that a task names. */
interface RelatedFields {
  categories: readonly Category[];
  plan: Plan | null;
  assignUser: readonly UserSelectionItem[];
  mailingList: readonly UserSelectionItem[];
  owner: UserSelectionItem | null;
  /** The projects from the root down to the task's own. */
  elementStructure: readonly PathItem[];
}

/** The fields that need no further reading. */
export const toPlainFields = (task: Task) => ({
  state: task.state,
  code: task.code,
  title: task.title ?? '',
  description: task.description ?? '',
  location: task.location ?? '',
  proposal: task.proposal ?? '',
  important: Boolean(task.important),
  normativeTitle: task.docTitle || task.docDescription || task.docNumber || '',
  createdDate: task.createdDate ?? null,
  dueDate: task.dueDate ?? null,
  completeDate: task.completeDate ?? null,
  reportDate: task.reportDate ?? null,
  projectId: task.projectId,
});

export type TaskFields = ReturnType<typeof toPlainFields> & RelatedFields;

export const NO_FIELDS: TaskFields = {
  ...toPlainFields(new Task()),
  ...{ categories: [], plan: null, assignUser: [], mailingList: [], owner: null, elementStructure: [] },
};

/** People and categories that were archived stay on the tasks that name them. */
const ARCHIVED_TOO = { includeArchived: true };

const readUsers = async (ids: readonly string[]) =>
  UserMapper.toSelectionViewDto(await UserUtils.getUsersByIds(ids, ARCHIVED_TOO));

async function readPath(projectId: string): Promise<PathItem[]> {
  const path = new ShortProjectParentPathPresenter();
  await path.updatePath(projectId);
  return path.parentPathItems;
}

/** Rows of what the user has removed go at once, while the names of what he has added are still to be read. */
export const dropRemoved = ({ categories, assignUser, mailingList }: RelatedFields, task: Task) => ({
  categories: IdentifiableUtils.getByIds(categories, task.categoryIds ?? []),
  assignUser: IdentifiableUtils.getByIds(assignUser, task.assignUsers ?? []),
  mailingList: IdentifiableUtils.getByIds(mailingList, task.mailingList ?? []),
});

/** Never rejects: what cannot be read keeps its former value. */
export async function readTaskFields(task: Task, former: RelatedFields): Promise<TaskFields> {
  const keepOnFailure = async <Name extends keyof RelatedFields>(name: Name, reading: Promise<RelatedFields[Name]>) => {
    try {
      return await reading;
    } catch (failure) {
      logFailure(`the ${name} of a task could not be read`, failure);
      return former[name];
    }
  };
  const [categories, plan, assignUser, mailingList, owner, elementStructure] = await Promise.all([
    keepOnFailure(
      'categories',
      DomainContextProvider.queryByType(ObjectType.CATEGORY).getByIds(task.categoryIds, ARCHIVED_TOO),
    ),
    keepOnFailure(
      'plan',
      DomainContextProvider.queryByType(ObjectType.PLAN)
        .getById(task.planId)
        .then((found) => found ?? null),
    ),
    keepOnFailure('assignUser', readUsers(task.assignUsers ?? [])),
    keepOnFailure('mailingList', readUsers(task.mailingList ?? [])),
    keepOnFailure(
      'owner',
      readUsers(task.owner ? [task.owner] : []).then(([user]) => user ?? null),
    ),
    keepOnFailure('elementStructure', readPath(task.projectId)),
  ]);
  return { ...toPlainFields(task), categories, plan, assignUser, mailingList, owner, elementStructure };
}
