import { PolicyType } from './PolicyType';

/** Rights whose "Own" form access checks try too, working out the ownership themselves. */
export const OwnPermissions: readonly PolicyType[] = [
  PolicyType.project_update,
  PolicyType.project_delete,
  PolicyType.project_restore,
  PolicyType.plan_update,
  PolicyType.plan_delete,
  PolicyType.plan_restore,
  PolicyType.folder_update,
  PolicyType.folder_delete,
  PolicyType.folder_restore,
  PolicyType.comment_delete,
  PolicyType.attachment_delete,
  PolicyType.attachment_restore,
  PolicyType.task_setOpened,
  PolicyType.task_setVerified,
  PolicyType.task_setCompleted,
  PolicyType.task_update,
  PolicyType.task_delete,
  PolicyType.task_restore,
  PolicyType.report_delete,
];
