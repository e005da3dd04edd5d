import { escapeHtml } from '~/kernel/text/escapeHtml';
import type { Task } from '~/entities/task/Task';
import { makeTaskListItem, type TaskListItem } from './makeTaskListItem';
import type { TaskDetails } from './TaskDetails';

const LONGEST_TITLE = 300;

/** The fields of the template "project/item-remarks-tr". */
export function toTemplateRow(listed: Omit<TaskListItem, 'isSelected'>) {
  const { title, assignUserName, assignUserOrgName, dates, ...item } = listed;
  return {
    ...item,
    escapedName: escapeHtml(title.length > LONGEST_TITLE ? `${title.slice(0, LONGEST_TITLE)}...` : title),
    subTitle: dates,
    userTaskName: assignUserName,
    userOrganization: assignUserOrgName,
    isRemoved: 0,
    isSelected: false,
    canSelect: true,
  };
}

/** The row of a task in an older page that lists tasks among other things. */
export function makeTaskRow(task: Task, details: TaskDetails) {
  const { ancestry, type, owner, parentType } = task;
  return { ...toTemplateRow(makeTaskListItem(task, details)), ancestry, type, owner, parentType };
}
