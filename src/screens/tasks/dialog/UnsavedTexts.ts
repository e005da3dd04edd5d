import type { Update } from '~/data/core/CRUDRepository';
import type { Task } from '~/entities/task/Task';

const TYPED = ['code', 'title', 'description', 'location', 'proposal'] as const;
export type TypedField = (typeof TYPED)[number];
type Texts = { [Name in TypedField]?: string };
type TaskChanges = Omit<Update<Task>, 'id'>;

interface Failure {
  /** The task as it was when the user typed. */
  former: Task;
  changes: TaskChanges;
  /** Takes the text out of its field, where it stands until it is sent again. */
  takeBack?: () => void;
}

/** Whether the user has typed this, and nothing else has changed with it. */
export const isTypedText = (changes: TaskChanges): boolean =>
  Object.keys(changes).length === 1 && TYPED.some((name) => typeof changes[name] === 'string');

/** One user's texts that wait for the connection. A click is repeated easily, so other fields are left out. */
export class UnsavedTexts {
  private readonly failures = new Map<string, Failure[]>();
  /**
   * All that was typed here, by task and field: the answer to any of these texts may have been lost. Other texts are a
   * colleague's.
   */
  private readonly typed = new Map<string, string[]>();

  has(id: string): boolean {
    return this.failures.has(id);
  }

  /** Returns the ids of the tasks that have such texts. */
  listTasks(): string[] {
    return [...this.failures.keys()];
  }

  keep(failure: Failure): void {
    const { id } = failure.former;
    this.failures.set(id, [...(this.failures.get(id) ?? []), failure]);
  }

  /** Shows the texts of a task that is opened again. `show` returns what takes a text out of its field. */
  reveal(id: string, show: (texts: Texts) => () => void): void {
    for (const failure of this.failures.get(id) ?? []) {
      failure.takeBack = show(Object.fromEntries(this.listLatest(failure)));
    }
  }

  /** Forgets the texts that the user has replaced by these. */
  replace(id: string, changes: TaskChanges): void {
    for (const name of TYPED) {
      const text = changes[name];
      if (typeof text === 'string') this.typed.set(`${id} ${name}`, [...this.getTyped(id, name), text]);
    }
    const isReplaced = (failure: Failure) => Object.keys(failure.changes).every((name) => name in changes);
    const failures = this.failures.get(id) ?? [];
    const left = failures.filter((failure) => !isReplaced(failure));
    if (left.length) this.failures.set(id, left);
    else this.failures.delete(id);
    for (const failure of failures) if (!left.includes(failure)) failure.takeBack?.();
  }

  /**
   * Forgets the texts of a task. Returns them without the fields that somebody has changed since: `onReplaced` gets the
   * texts for these.
   */
  take(task: Task, onReplaced?: (text: string) => void): Texts {
    const texts: Texts = {};
    for (const failure of this.failures.get(task.id) ?? []) {
      failure.takeBack?.();
      for (const [name, text] of this.listLatest(failure)) {
        const stored = task[name] ?? '';
        if (stored === text) continue;
        const isKnown = stored === (failure.former[name] ?? '') || this.getTyped(task.id, name).includes(stored);
        if (isKnown) texts[name] = text;
        else if (text) onReplaced?.(text);
      }
    }
    this.failures.delete(task.id);
    return texts;
  }

  /**
   * Without those that the user has replaced: he may have opened the task again and typed another text before this one
   * failed.
   */
  private listLatest({ former: { id }, changes }: Failure): [TypedField, string][] {
    return TYPED.flatMap((name) => {
      const text = changes[name];
      const isLatest = typeof text === 'string' && text === (this.getTyped(id, name).at(-1) ?? text);
      return isLatest ? [[name, text]] : [];
    });
  }

  private getTyped(id: string, name: TypedField): readonly string[] {
    return this.typed.get(`${id} ${name}`) ?? [];
  }
}
