import { Acl } from '~/access/Acl';
import type { Task } from '~/entities/task/Task';
import { TaskOverdue } from '~/entities/task/TaskOverdue';
import { getShownName } from '~/entities/user/getShownName';
import { UserUtils } from '~/entities/user/UserUtils';
import { AppStore } from '~/offline-store/store/AppStore';
import { describeArchiving } from '~/page-framework/project/describeArchiving';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { TaskState } from '~/vocabulary/TaskState';
import { TaskUtils } from '../TaskUtils';
import type { TaskActionKind } from './TaskActions';
import type { TaskDetails } from './TaskDetails';

export interface TaskAction {
  kind: TaskActionKind;
  disabled: boolean;
}

/** What a card shows. All texts are plain, not markup. */
export type TaskListItem = ReturnType<typeof makeTaskListItem> & {
  isSelected: boolean;
  /**
   * Names the part of the listed place that the task belongs to. Tasks that begin with a template have the same title
   * in each part.
   */
  place?: readonly string[];
};

export function makeTaskListItem(task: Task, details: TaskDetails) {
  const user = UserUtils.getUserById(task.assignUsers?.[0]);
  const info = details.getExtraInfo(task.id);
  return {
    id: task.id,
    title: task.title ?? '',
    code: task.code,
    state: task.state as TaskState,
    important: Boolean(task.important),
    actions: getActions(task, details.isOwn(task)),
    assignUserName: getShownName(user),
    assignUserOrgName: user?.organization ?? '',
    isAssignUserDeleted: UserUtils.isDeleted(user),
    isAssignUserOrgDeleted: UserUtils.isDeleted(details.getRelated(user?.organizationId)),
    hasComment: Boolean(info?.hasComment),
    hasImage: Boolean(info?.hasImage),
    hasPrecept: Boolean(info?.hasReport),
    isSheetTask: task.parentType === ObjectType.SHEET,
    isMspTaskChild: task.parentType === ObjectType.MSP_TASK,
    dueState: TaskOverdue.getDueState(task),
    dates: TaskUtils.getDatesValue(task),
    ...describeArchiving(task),
  };
}

function getActions(task: Task, isOwn: boolean): TaskAction[] {
  if (AppStore.isMainMode()) {
    return [{ kind: 'archive', disabled: !Acl.hasAccessByEntity('task:delete', task, { isOwn }) }];
  }
  return [
    ...(ProjectHelper.canRestoreItem(task, isOwn) ? [{ kind: 'restore', disabled: false } as const] : []),
    ...(ProjectHelper.canEraseItem(task) ? [{ kind: 'erase', disabled: false } as const] : []),
  ];
}
