import { BasePartClass } from './BasePartClass';
import { widenBox } from './Box';
import type { DrawOptions, DrawParams } from './DrawOptions';
import type { FigureLook } from './FigureLooks';
import type { PathFigureData, Point } from './FigureData';

/** What takes a path: a canvas context, or whoever follows the figure's shape. */
export type PathTarget = Pick<CanvasPath, 'moveTo' | 'lineTo' | 'quadraticCurveTo' | 'bezierCurveTo'>;

/** A path of lines and curves. */
export class FigureClass extends BasePartClass<PathFigureData> {
  declare protected drawParams: DrawParams;
  declare private allPoints: readonly Point[] | undefined;

  override init(figure: PathFigureData): void {
    this.drawParams = this.engine.looks.get(figure.parameters);
    this.updateBox();
  }

  /** Control points among them: a curve stays within its control points. */
  override getHelpPoints(): readonly Point[] {
    return (this.allPoints ??= this.figure.components.flatMap((component) => {
      if ('points' in component) return component.points;
      return 'point' in component ? component.point : [];
    }));
  }

  override draw(options: DrawOptions): void {
    const { drawParams } = this;
    const ctx = this.engine.canvas.buffCtx;
    ctx.beginPath();
    ctx.lineWidth = this.getLineWidth(options);
    ctx.lineJoin = BasePartClass.getLineJoin(drawParams, options);
    this.addPath(ctx);
    if (BasePartClass.setFillStyle(ctx, drawParams, options)) ctx.fill();
    ctx.strokeStyle = BasePartClass.getStrokeStyle(drawParams, options);
    ctx.stroke();
  }

  /** Subclasses that draw in another way return nothing here. */
  override getLineLook(): DrawParams | undefined {
    // Joined, a path that doesn't begin with a move would begin where its neighbour ends.
    const isOwnStart = this.figure.components[0]?.type === 'MOVE_TO';
    return isOwnStart && (this.drawParams as FigureLook).isPlainLine ? this.drawParams : undefined;
  }

  /** Adds the shape to a path, in units of the plan. */
  override addPath(target: PathTarget): void {
    for (const component of this.figure.components) {
      if (component.type === 'LINE_TO') target.lineTo(component.point.x, component.point.y);
      else if (component.type === 'MOVE_TO') target.moveTo(component.point.x, component.point.y);
      else if (component.type === 'CURVE_TO') {
        const [control, end] = component.points as [Point, Point];
        target.quadraticCurveTo(control.x, control.y, end.x, end.y);
      } else if (component.type === 'CUBIC_CURVE_TO') {
        const [first, second, end] = component.points as [Point, Point, Point];
        target.bezierCurveTo(first.x, first.y, second.x, second.y, end.x, end.y);
      }
    }
  }

  protected updateBox(): void {
    this.allPoints = undefined;
    this.resetBox();
    for (const component of this.figure.components) {
      if (component.type === 'LINE_TO' || component.type === 'MOVE_TO') widenBox(this.bbox, component.point);
      else if (component.type === 'CURVE_TO' || component.type === 'CUBIC_CURVE_TO') {
        // A missing point throws here, where the figure can still be left out.
        const count = component.type === 'CURVE_TO' ? 2 : 3;
        for (let index = 0; index < count; index++) widenBox(this.bbox, component.points[index]!);
      }
    }
    this.engine.canvas.processModelBbox(this.bbox);
  }
}
