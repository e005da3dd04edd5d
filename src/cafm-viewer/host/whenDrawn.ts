import { STOPPED } from '~/drawing-core/engine/ExternalCodes';
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import type { CafmEngine } from '../engine/CafmEngine';

/** Draws what has changed, and resolves when it is on the screen. Rejects if the engine is stopped before. */
export function whenDrawn({ drawing }: CafmEngine, drawn = new HoldOver()): HoldOver {
  drawing.draw(
    () => drawn.resolve(),
    () => drawn.reject(STOPPED),
  );
  return drawn;
}
