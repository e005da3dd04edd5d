/*
 * Reads up to 500 tasks and splits them into three groups by state, ready for display. The limit
 * applies before the split, so a group can come out empty.
 */
import { TaskState } from '~/vocabulary/TaskState';
import { t } from '../t';
import { readTasks } from './readTasks';
import { LOOKS, type TaskRow, toRow } from './toRow';

export interface TaskGroup {
  id: string;
  title: string;
  items: TaskRow[];
}

/** The newest tasks by their state. */
export async function readGroups(): Promise<TaskGroup[]> {
  const tasks = await readTasks(500);
  return [TaskState.OPENED, TaskState.COMPLETED, TaskState.VERIFIED].map((id) => ({
    id,
    title: t(...LOOKS[id]!.name),
    items: tasks.filter(({ state }) => state === id).map(toRow),
  }));
}
