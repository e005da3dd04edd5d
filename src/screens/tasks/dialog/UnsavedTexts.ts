import { CurrentUser } from '~/server/session/CurrentUser';
import type { Update } from '~/data/core/CRUDRepository';
import type { Task } from '~/entities/task/Task';

const TYPED = ['code', 'title', 'description', 'location', 'proposal'] as const;
export type TypedField = (typeof TYPED)[number];
type Texts = { [Name in TypedField]?: string };
type TaskChanges = Omit<Update<Task>, 'id'>;

interface Failure {
  /** Who has typed. */
  userId: string | null;
  /** The task as it was when the user typed, and as he saw it before each of his changes. Any other text is a colleague's. */
  formers: readonly [Task, ...Task[]];
  changes: TaskChanges;
  /** Takes the text out of its field, where it stands until it is sent again. */
  takeBack?: () => void;
}

const hasText = (changes: TaskChanges) => TYPED.some((name) => typeof changes[name] === 'string');

/** Whether the user has typed this, and nothing else has changed with it. */
export const isTypedText = (changes: TaskChanges): boolean => Object.keys(changes).length === 1 && hasText(changes);

/** Texts that could not be saved. A click is repeated easily, so other fields are left out. */
export class UnsavedTexts {
  private readonly failures = new Map<string, Failure[]>();

  /** Whether the current user has typed any of the texts of this task. */
  has(id: string): boolean {
    return Boolean(this.failures.get(id)?.some(({ userId }) => CurrentUser.itsMe(userId)));
  }

  /** The ids of the tasks that have texts of the current user. */
  listTasks(): string[] {
    return [...this.failures.keys()].filter((id) => this.has(id));
  }

  keep(failure: Failure): void {
    if (!hasText(failure.changes)) return;
    const { id } = failure.formers[0];
    this.failures.set(id, [...(this.failures.get(id) ?? []), failure]);
  }

  /** Forgets the texts that the user has replaced by these. */
  replace(id: string, changes: TaskChanges): void {
    const isReplaced = (failure: Failure) => Object.keys(failure.changes).every((name) => name in changes);
    const failures = this.failures.get(id) ?? [];
    const left = failures.filter((failure) => !isReplaced(failure));
    if (left.length) this.failures.set(id, left);
    else this.failures.delete(id);
    for (const failure of failures) if (!left.includes(failure)) failure.takeBack?.();
  }

  /**
   * Forgets the texts of a task. Returns those of the current user, without the fields that somebody has changed since: `onReplaced` gets
   * the texts for these.
   */
  take(task: Task, onReplaced?: (text: string) => void): Texts {
    const texts: Texts = {};
    for (const { userId, formers, changes, takeBack } of this.failures.get(task.id) ?? []) {
      takeBack?.();
      if (!CurrentUser.itsMe(userId)) continue;
      for (const name of TYPED) {
        const text = changes[name];
        const isKnown = formers.some((former) => (former[name] ?? '') === (task[name] ?? ''));
        if (typeof text !== 'string') continue;
        if (isKnown) texts[name] = text;
        else if (text && text !== task[name]) onReplaced?.(text);
      }
    }
    this.failures.delete(task.id);
    return texts;
  }

  clear(): void {
    this.failures.clear();
  }
}
