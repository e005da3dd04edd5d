import { escapeHtml } from '~/kernel/text/escapeHtml';
import type { Task } from '~/entities/task/Task';
import { makeTaskListItem } from './makeTaskListItem';
import type { TaskDetails } from './TaskDetails';

const LONGEST_TITLE = 300;

/** The fields of the template "project/item-remarks-tr", for older pages that list tasks among other things. */
export function makeTaskRow(task: Task, details: TaskDetails) {
  const { title, assignUserName, assignUserOrgName, dates, ...item } = makeTaskListItem(task, details);
  const { ancestry, type, owner, parentType, archivedDate } = task;
  return {
    ...item,
    ...{ ancestry, type, owner, parentType, archivedDate },
    escapedName: escapeHtml(title.length > LONGEST_TITLE ? `${title.slice(0, LONGEST_TITLE)}...` : title),
    subTitle: dates,
    userTaskName: assignUserName,
    userOrganization: assignUserOrgName,
    isRemoved: 0,
    isSelected: false,
    canSelect: true,
  };
}
