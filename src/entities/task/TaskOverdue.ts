import { midnight } from '~/kernel/dates/midnight';
import { DueState } from '~/vocabulary/DueState';
import { TaskState } from '~/vocabulary/TaskState';
import type { Task } from './Task';
import { toDueDay } from './toDueDay';

/** Today and the two days after it. */
const ALMOST_OVERDUE_DAYS = 3;

/** How a task stands to its due date. A task is in time until its due day is over. */
export const TaskOverdue = {
  getDueState({ state, dueDate }: Partial<Pick<Task, 'state' | 'dueDate'>>): DueState {
    if (state !== TaskState.OPENED || !dueDate) return DueState.NORMAL;
    const dueDay = toDueDay(dueDate);
    if (dueDay < midnight(null)) return DueState.OVERDUE;
    return dueDay < midnight(null, () => ALMOST_OVERDUE_DAYS) ? DueState.ALMOST_OVERDUE : DueState.NORMAL;
  },
};
