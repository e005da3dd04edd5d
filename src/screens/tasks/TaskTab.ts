import type { EntityRef } from '~/vocabulary/EntityRef';

/** What the task dialog asks of the presenter of a tab. */
export interface TaskTab {
  /** Loads the tab. Answers that arrive after `close` or a newer `open` have no effect. */
  open(task: EntityRef): void;
  /**
   * Takes the task as it was read again. Its id is the same, but its path changes when it is pinned to a plan. Null
   * forgets it.
   */
  setTask(task: EntityRef | null): void;
  close(): void;
}
