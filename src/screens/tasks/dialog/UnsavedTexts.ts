import { CurrentUser } from '~/server/session/CurrentUser';
import type { Update } from '~/data/core/CRUDRepository';
import type { Task } from '~/entities/task/Task';

const TYPED = ['code', 'title', 'description', 'location', 'proposal'] as const;
export type TypedField = (typeof TYPED)[number];
type Texts = { [Name in TypedField]?: string };

interface Failure {
  /** Who has typed. */
  userId: string | null;
  /** The task as it was when the user typed. */
  former: Task;
  changes: Omit<Update<Task>, 'id'>;
}

/** Texts that could not be saved when the dialog had already closed. A click is repeated easily, so other fields are left out. */
export class UnsavedTexts {
  private readonly failures = new Map<string, Failure[]>();

  keep(failure: Failure): void {
    const { id } = failure.former;
    this.failures.set(id, [...(this.failures.get(id) ?? []), failure]);
  }

  /** Forgets the texts of a task. Returns those of the current user, without the fields that somebody has changed since. */
  take(task: Task): Texts | undefined {
    const texts: Texts = {};
    for (const { userId, former, changes } of this.failures.get(task.id) ?? []) {
      if (!CurrentUser.itsMe(userId)) continue;
      for (const name of TYPED) {
        const text = changes[name];
        if (typeof text === 'string' && (former[name] ?? '') === (task[name] ?? '')) texts[name] = text;
      }
    }
    this.failures.delete(task.id);
    return Object.keys(texts).length ? texts : undefined;
  }

  clear(): void {
    this.failures.clear();
  }
}
