import { FenpointBaseScenarioClass } from './FenpointBaseScenarioClass';

/** One click begins a drawing, the next ends it. */
export class FenpointSecondClickClass extends FenpointBaseScenarioClass {
  private clicks = 0;

  override onMouseStart(): void {
    if (!this.clicks) this.engine.editor.startDraw();
  }

  override onMouseMove(event: Event): void {
    if (this.clicks) this.tool.onMouseMove?.(event);
  }

  override onMouseEnd(event: Event): void {
    if (this.clicks) this.tool.onMouseEnd?.(event);
    else this.tool.onMouseStart?.(event);
    this.clicks = this.clicks ? 0 : 1;
  }

  override drop(): void {
    this.clicks = 0;
  }
}
