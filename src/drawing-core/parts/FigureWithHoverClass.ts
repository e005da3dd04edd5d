import type { DrawParams } from './DrawOptions';
import { FigureClass } from './FigureClass';

/** A path that lights up under the pointer. */
export class FigureWithHoverClass extends FigureClass {
  override onHover(): void {
    this.draw({ isHover: true, fillStyle: this.engine.config.hoverColor });
  }

  override getLineLook(): DrawParams | undefined {
    return undefined;
  }
}
