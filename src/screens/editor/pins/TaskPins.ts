import type { Engine } from '~/drawing-core/engine/Engine';
import type { Sheet } from '~/entities/sheet/Sheet';

/** The tasks of the open sheet as pins. */
export const TaskPins = {
  open(_engine: Engine, _sheet: Sheet): void {},
  place: (): Promise<void> => Promise.resolve(),
  close(): void {},
  updateVisibleStates(): void {},
  prepareBind: (_taskId: string): Promise<boolean> => Promise.resolve(false),
};
