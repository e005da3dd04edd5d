import { midnight } from '~/kernel/dates/midnight';
import { DueState } from '~/vocabulary/DueState';
import { TaskState } from '~/vocabulary/TaskState';
import type { Task } from './Task';

/** Today and the two days after it. */
const ALMOST_OVERDUE_DAYS = 3;

/** How a task stands to its due date. A task is in time until its due day is over. */
export const TaskOverdue = {
  getDueState({ state, dueDate }: Partial<Pick<Task, 'state' | 'dueDate'>>): DueState {
    if (state !== TaskState.OPENED || !dueDate) return DueState.NORMAL;
    if (dueDate < midnight(null)) return DueState.OVERDUE;
    return dueDate < midnight(null, () => ALMOST_OVERDUE_DAYS) ? DueState.ALMOST_OVERDUE : DueState.NORMAL;
  },
};
