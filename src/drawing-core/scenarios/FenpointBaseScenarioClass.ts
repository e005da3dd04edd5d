import type { Engine } from '../engine/Engine';
import type { BaseToolClass } from '../tools/BaseToolClass';

export type ScenarioClass = new (engine: Engine, tool: BaseToolClass) => FenpointBaseScenarioClass;

/** How a tool takes the pointer: press, move and release as they come. */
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

  /** Forgets what was begun. */
  drop(): void {
    this.tapDown = false;
  }

  getTool(): BaseToolClass {
    return this.tool;
  }
}
