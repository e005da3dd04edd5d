/** The keys of the task filters. They are part of the filters stored on devices. */
export const TaskFiltersType = {
  CREATED_DATE_BEGIN: 'createdDateBegin',
  CREATED_DATE_END: 'createdDateEnd',
  DUE_DATE_BEGIN: 'dueDateBegin',
  DUE_DATE_END: 'dueDateEnd',
  TODAY: 'today',
  WEEK: 'week',
  MONTH: 'month',
  REPORT_DATE_BEGIN: 'reportDateBegin',
  REPORT_DATE_END: 'reportDateEnd',
  /** Open tasks that were due before today. */
  OVERDUE_TODAY_DATE: 'overDueToday',
  /** Tasks that were finished after their due date. */
  OVERDUE_COMPLETE_DATE: 'overDueCompleteDate',
  ASSIGN_USER_ORG: 'assignUserOrg',
  OWNER_ORG: 'ownerOrg',
  OWNER: 'owner',
  ASSIGN_USER: 'assignUsers',
  REPORT_TYPE: 'reportType',
  CATEGORIES: 'categories',
  NONTD: 'nontd',
  UNTITLED: 'untitled',
  USER_ATTENTION: 'userAttention',
  IS_REOPENED: 'isReopened',
  IMPORTANT: 'important',
  ON_PLAN: 'onPlan',
  HAVE_PRECEPT: 'havePrecept',
  ARCHIVED: 'archived',
} as const;

export type TaskFiltersType = (typeof TaskFiltersType)[keyof typeof TaskFiltersType];
