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

  /** Cancels the gesture in progress. */
  drop(): void {
    this.tapDown = false;
  }

  getTool(): BaseToolClass {
    return this.tool;
  }
}
