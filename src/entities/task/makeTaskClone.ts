import { EntityMapper } from '~/data/core/EntityMapper';
import type { Changes } from '~/data/core/CRUDRepository';
import type { Task } from './Task';

/** Returns the fields for creating a clone of the task: all but `id` and `code`, which the clone gets anew. */
export function makeTaskClone(task: Task): Changes<Task> {
  const { id: clonedFromId, code: _code, ...fields } = EntityMapper.toPlainObject(task);
  return { ...(fields as Changes<Task>), clonedFromId };
}
