import { clone } from '~/kernel/values/objects/clone';
import type { Point } from '../parts/FigureData';
import { BaseToolClass } from './BaseToolClass';
import type { DrawnFigure, DrawnPoint } from './DrawnFigure';
import type { ToolParams } from './ToolParams';

/** A tool with a button of its own, which may draw. */
export class BaseItemToolClass extends BaseToolClass {
  /** The drawing area, while the tool is the current one. */
  protected ctx: CanvasRenderingContext2D | undefined;
  private clicksNum = 0;
  private drawn: DrawnPoint[] = [];
  /** The view to which the screen coordinates in `drawn` refer. */
  private view = { zoom: 1, x: 0, y: 0 };

  /**
   * The points of the current drawing, in screen pixels. If the view changes meanwhile, they keep their places on the
   * plan.
   */
  get points(): DrawnPoint[] {
    const { canvas, scale, offset } = this.engine;
    const { zoom, x, y } = this.view;
    if (zoom !== scale.val || x !== offset.x || y !== offset.y) {
      this.points = this.drawn.map((point) => ({
        ...point,
        ...canvas.getRetransformedPoint(x + point.x / zoom, y + point.y / zoom),
      }));
    }
    return this.drawn;
  }

  set points(points: DrawnPoint[]) {
    const { scale, offset } = this.engine;
    this.drawn = points;
    this.view = { zoom: scale.val, x: offset.x, y: offset.y };
  }

  override defineParams(params: ToolParams): void {
    super.defineParams(params);
    const { name, title, el, uiTestId } = params;
    const button = this.getEl();
    button.className = `tool-el tool-el-${name} ${button.className}`.trim();
    button.role = 'button';
    button.tabIndex = 0;
    button.dataset.toolname = name;
    if (uiTestId) button.dataset.uiTest = uiTestId;
    if (title && !el) button.title = title;
  }

  override onToolSelect(): void {
    this.ctx = this.engine.area.ctx;
    this.awaitPress();
  }

  override onToolDeselect(): void {
    this.ctx = undefined;
    if (this.params.magnito) this.engine.magnito.freeDrawStop();
    this.clicks(0);
  }

  incClicks(): void {
    this.clicksNum++;
  }

  clicks(count = this.clicksNum): number {
    return (this.clicksNum = count);
  }

  override onMouseMove(): void {}

  override onMouseStart(): void {
    if (!this.params.magnito) return;
    this.engine.magnito.freeDrawStop();
    this.engine.magnito.start();
  }

  override onMouseEnd(): void {
    this.awaitPress();
  }

  override onDrawCancel(): void {
    this.awaitPress();
  }

  /** Converts from screen pixels to plan units. */
  processPoints(points: readonly DrawnPoint[]): DrawnPoint[] {
    return points.map((point) => ({ ...point, ...this.engine.canvas.getTransformedPoint(point.x, point.y) }));
  }

  /** Returns a copy, because the global styles change later. */
  override createFigureData(): DrawnFigure | undefined {
    return clone({
      type: this.params.type ?? 'default',
      name: this.partName(),
      styles: this.engine.styles.globals,
      points: this.processPoints(this.points),
    });
  }

  /** Override to complete the record, or return undefined to discard it. */
  override processFigureData(figure: DrawnFigure): DrawnFigure | undefined {
    return figure;
  }

  /** Where the user points, on the screen. */
  protected getPointer(): Point {
    const { mouse, magnito } = this.engine;
    if (this.params.magnito) magnito.find();
    const { x, y } = this.params.magnito ? magnito : mouse;
    return { x, y };
  }

  private awaitPress(): void {
    this.clicks(0);
    // A host's listener for the new figure may have deselected the tool.
    if (!this.params.magnito || !this.ctx) return;
    this.engine.magnito.stop();
    this.engine.magnito.freeDrawStart();
  }
}
