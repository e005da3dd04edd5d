import type { Engine } from '../engine/Engine';
import type { BaseToolClass } from '../tools/BaseToolClass';

export type ScenarioClass = new (engine: Engine, tool: BaseToolClass) => FenpointBaseScenarioClass;

/** The default way in which a tool gets pointer events: press, move and release are passed on unchanged. */
export class FenpointBaseScenarioClass {
  protected tapDown = false;

  constructor(
    protected readonly engine: Engine,
    protected readonly tool: BaseToolClass,
  ) {
    this.init();
  }

  init(): void {
    this.drop();
  }

  onMouseStart(event: Event): void {
    this.tapDown = true;
    this.tool.onMouseStart?.(event);
  }

  onMouseMove(event: Event): void {
    if (this.tapDown) this.tool.onMouseMove?.(event);
  }

  onMouseEnd(event: Event): void {
    this.tapDown = false;
    this.tool.onMouseEnd?.(event);
  }

  /** Every move of the pointer, pressed or not. */
  onMouseFreeMove(event: Event): void {
    this.tool.onMouseFreeMove?.(event);
  }

  onMouseDblTap(): void {
    this.tool.onMouseDblTap?.();
  }

  /** The user pressed Escape. */
  finishDrawing(): void {
    this.tool.finishDrawing?.();
  }

  /** At each key, with whether Shift is held. */
  accurateDrawing(isShift: boolean): void {
    this.tool.accurateDrawing?.(isShift);
  }

  /** Cancels the gesture in progress. */
  drop(): void {
    this.tapDown = false;
  }

  getTool(): BaseToolClass {
    return this.tool;
  }
}
