import type { Engine } from '~/drawing-core/engine/Engine';
import type { Sheet } from '~/entities/sheet/Sheet';

/** The statuses of the open sheet's building objects. */
export const BimObjects = {
  open(_engine: Engine, _sheet: Sheet): void {},
  place: (): Promise<void> => Promise.resolve(),
  close(): void {},
};
