import type { EntityRef } from '~/vocabulary/EntityRef';
import type { TaskTab } from '../TaskTab';

/** The history of a task. */
export class TaskActivityModule implements TaskTab {
  open(_task: EntityRef): void {}
  setTask(_task: EntityRef): void {}
  close(): void {}
}
