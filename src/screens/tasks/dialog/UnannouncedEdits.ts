import isEqual from 'fast-deep-equal';
import type { Update } from '~/data/core/CRUDRepository';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { Task } from '~/entities/task/Task';

interface Edit {
  field: string;
  value: unknown;
  isAccepted: boolean;
}

type Values = Readonly<Record<string, unknown>>;

const isSame = (a: unknown, b: unknown) => isEqual(a ?? null, b ?? null);

/**
 * The user's changes of a task between the moment he makes them and the server's event that announces them. The dialog
 * shows them over the task meanwhile, so that a field never falls back to its former value on a slow connection.
 */
export class UnannouncedEdits {
  private edits: readonly Edit[] = [];

  /** `accept` takes the task as it was written. `isLast` tells whether none of the fields has been changed again. */
  add(changes: Update<Task>): { accept: (written: Task) => void; refuse: () => void; isLast: () => boolean } {
    const added = Object.entries(changes).map(([field, value]): Edit => ({ field, value, isAccepted: false }));
    this.edits = [...this.edits, ...added];
    return {
      accept: (written) => {
        for (const edit of added) {
          edit.isAccepted = true;
          // A list was merged with those of colleagues. Its event may be here already, and none comes if theirs was the
          // same.
          if (Array.isArray(edit.value)) edit.value = written[edit.field as keyof Task];
        }
      },
      refuse: () => this.remove(added),
      isLast: () => added.every((edit) => edit === this.edits.findLast(({ field }) => field === edit.field)),
    };
  }

  /** Returns a copy of the task with the edits in it. */
  applyTo(task: Task): Task {
    const values = Object.fromEntries(this.edits.map(({ field, value }) => [field, value]));
    return EntityMapper.updateFields(EntityMapper.cloneEntity(task), values);
  }

  /**
   * Takes an event of the task. It announces the oldest edit of a field if the values agree. With another value it is a
   * colleague's change: one that arrives after the server's answer replaces the edit, an earlier one is older than it.
   */
  announce(changes: Values): void {
    for (const field of new Set(this.edits.map((edit) => edit.field))) {
      if (!(field in changes)) continue;
      const edits = this.edits.filter((edit) => edit.field === field);
      if (isSame(edits[0]!.value, changes[field])) this.remove(edits.slice(0, 1));
      else this.remove(edits.filter(({ isAccepted }) => isAccepted));
    }
  }

  private remove(edits: readonly Edit[]): void {
    this.edits = this.edits.filter((edit) => !edits.includes(edit));
  }
}
