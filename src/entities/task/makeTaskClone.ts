import { EntityMapper } from '~/data/core/EntityMapper';
import type { Changes } from '~/data/core/CRUDRepository';
import type { Task } from './Task';

/** What a clone of the task is created from: all but what the server gives to each task anew. */
export function makeTaskClone(task: Task): Changes<Task> {
  const { id: clonedFromId, code: _code, ...fields } = EntityMapper.toPlainObject(task);
  return { ...(fields as Changes<Task>), clonedFromId };
}
