import isEqual from 'fast-deep-equal';
import type { Update } from '~/data/core/CRUDRepository';
import type { Task } from '~/entities/task/Task';

type NewValues = Omit<Update<Task>, 'id'>;

interface Unsaved {
  /** The task as it was when the user changed it. */
  former: Task;
  changes: NewValues;
}

/** Changes that failed when the dialog had already closed, until the user opens their task again. */
export class UnsavedChanges {
  private readonly byTask = new Map<string, Unsaved[]>();

  keep(former: Task, changes: NewValues): void {
    this.byTask.set(former.id, [...(this.byTask.get(former.id) ?? []), { former, changes }]);
  }

  /** Forgets the changes of a task and returns them, without the fields that somebody has changed since. */
  take(task: Task): NewValues | undefined {
    const changes = (this.byTask.get(task.id) ?? []).flatMap(({ former, changes }) =>
      Object.entries(changes).filter(([name]) => isEqual(former[name as keyof Task], task[name as keyof Task])),
    );
    this.byTask.delete(task.id);
    return changes.length ? Object.fromEntries(changes) : undefined;
  }

  clear(): void {
    this.byTask.clear();
  }
}
