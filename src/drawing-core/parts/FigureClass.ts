import { BasePartClass } from './BasePartClass';
import type { DrawOptions, DrawParams } from './DrawOptions';
import type { FigureLook } from './FigureLooks';
import type { PathFigureData, PathTarget, Point } from './FigureData';
import { PackedPath } from './PackedPath';

/** The callbacks for a move, a line, a quadratic and a cubic curve, and their `this`. */
type PathSteps = [
  moveTo: PathTarget['moveTo'],
  lineTo: PathTarget['lineTo'],
  quadraticCurveTo: PathTarget['quadraticCurveTo'],
  bezierCurveTo: PathTarget['bezierCurveTo'],
  target: unknown,
];

/** A path of lines and curves. */
export class FigureClass extends BasePartClass<PathFigureData> {
  declare protected drawParams: DrawParams;
  declare private allPoints: readonly Point[] | undefined;

  override init(figure: PathFigureData): void {
    this.drawParams = this.engine.looks.get(figure.parameters);
    this.updateBox();
  }

  override getHelpPoints(): readonly Point[] {
    return (this.allPoints ??= this.preBoundingInit());
  }

  /** Returns the path's points, including control points: a curve stays within its control points. */
  preBoundingInit(): Point[] {
    const points: Point[] = [];
    const take = (...numbers: number[]) => {
      for (let at = 0; at < numbers.length; at += 2) points.push({ x: numbers[at]!, y: numbers[at + 1]! });
    };
    this.addPath({ moveTo: take, lineTo: take, quadraticCurveTo: take, bezierCurveTo: take });
    return points;
  }

  processFigureComponents(...steps: PathSteps): void {
    this.follow((x, y) => ({ x, y }), steps);
  }

  processScreenFigureComponents(...steps: PathSteps): void {
    this.follow((x, y) => this.engine.canvas.getRetransformedPoint(x, y), steps);
  }

  override toString(): string {
    return 'figureClass';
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

  /** A subclass that overrides `draw` must return undefined here. */
  override getLineLook(): DrawParams | undefined {
    // In a joined stroke, a path that doesn't begin with a move would continue from the end of the previous one.
    const isOwnStart = this.figure instanceof PackedPath || this.figure.components[0]?.type === 'MOVE_TO';
    return isOwnStart && (this.drawParams as FigureLook).isPlainLine ? this.drawParams : undefined;
  }

  /** Adds the shape to a path, in units of the plan. */
  override addPath(target: PathTarget): void {
    if (this.figure instanceof PackedPath) return this.figure.trace(target);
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

  /** A command that lacks a point throws here, where the figure can still be left out. */
  protected updateBox(): void {
    this.allPoints = undefined;
    if (this.figure instanceof PackedPath) this.figure.writeBox(this.bbox);
    else {
      this.resetBox();
      this.updateBboxByPoints(this.bbox, this.preBoundingInit());
    }
    this.engine.canvas.processModelBbox(this.bbox);
  }

  private follow(place: (x: number, y: number) => Point, [move, line, quadratic, cubic, target]: PathSteps): void {
    const placed =
      (step: (...numbers: never[]) => void) =>
      (...numbers: number[]) => {
        const points = numbers.flatMap((x, at) => (at % 2 ? [] : place(x, numbers[at + 1]!)));
        Reflect.apply(
          step,
          target,
          points.flatMap(({ x, y }) => [x, y]),
        );
      };
    this.addPath({
      moveTo: placed(move),
      lineTo: placed(line),
      quadraticCurveTo: placed(quadratic),
      bezierCurveTo: placed(cubic),
    });
  }
}
