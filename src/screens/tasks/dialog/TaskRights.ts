import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import type { Task } from '~/entities/task/Task';
import { AppStore } from '~/offline-store/store/AppStore';
import { PolicyType } from '~/vocabulary/PolicyType';
import { TaskUtils } from '../TaskUtils';

/** What the current user may change in the task that the dialog shows. */
export interface TaskRights {
  canEditTask: boolean;
  canDeleteTask: boolean;
  canBindTask: boolean;
  canGenerateDocument: boolean;
  canAssignUser: boolean;
  canAssignAuthor: boolean;
  canChangeOpened: boolean;
  canChangeCompleted: boolean;
  canChangedVerified: boolean;
}

export const NO_RIGHTS: TaskRights = {
  canEditTask: false,
  canDeleteTask: false,
  canBindTask: false,
  canGenerateDocument: false,
  canAssignUser: false,
  canAssignAuthor: false,
  canChangeOpened: false,
  canChangeCompleted: false,
  canChangedVerified: false,
};

/** With the archive shown, nothing may be changed. */
export function readTaskRights(task: Task, isOwn: boolean): TaskRights {
  if (AppStore.isRestoreMode()) return NO_RIGHTS;
  const path = PathUtils.getEntityPath(task);
  const isAssign = EntityUtils.isAssignEntity(task);
  const can = (policy: PolicyType) => Acl.hasAccessByPath(policy, path, { isOwn });
  const canSet = (policy: PolicyType) => Acl.hasAccessByPath(policy, path, { isOwn, isAssign });
  const canEditTask = TaskUtils.canEditTask(task, { isOwn, canLog: true });
  const canDeleteTask = can(PolicyType.task_delete);
  return {
    canEditTask,
    canDeleteTask,
    // The pin of a BIM object's task belongs to the model.
    canBindTask: !task.objectId && canEditTask && canDeleteTask,
    canGenerateDocument: can(PolicyType.report_create),
    canAssignUser: can(PolicyType.task_assignUser),
    canAssignAuthor: can(PolicyType.task_assignAuthor),
    canChangeOpened: canSet(PolicyType.task_setOpened),
    canChangeCompleted: canSet(PolicyType.task_setCompleted),
    canChangedVerified: canSet(PolicyType.task_setVerified),
  };
}
