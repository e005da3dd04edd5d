import type Konva from 'konva';
import type { DrawQueue } from './DrawQueue';

export interface Point {
  x: number;
  y: number;
}

/** How the next mark is drawn. A mark that is drawn keeps its colour and weight. */
export interface Pen {
  color: string;
  weight: number;
  /** The pixels of the picture that count as one: on a large photo, plain pixels would be too thin to be seen. */
  unit: number;
}

/** Turns a press, its moves and its release into a mark. All points are pixels of the picture. */
export interface MarkupTool {
  mdownAction(point: Point): void;
  mmoveAction(point: Point): void;
  mupAction(point: Point): void;
}

/** The kind of a mark that grows from the press to the pointer. */
interface Kind<Mark extends Konva.Shape> {
  make(config: Konva.ShapeConfig): Mark;
  stretch(mark: Mark, start: Point, end: Point): void;
  finish?(mark: Mark): void;
}

/** A tool for one kind of marks. `pen` is read at each press. */
export const makeDragTool =
  <Mark extends Konva.Shape>(kind: Kind<Mark>) =>
  (queue: DrawQueue, pen: () => Pen): MarkupTool => {
    let drawn: { mark: Mark; start: Point } | undefined;
    const stretch = (point: Point) => drawn && kind.stretch(drawn.mark, drawn.start, point);
    return {
      mdownAction(start) {
        const { color, weight, unit } = pen();
        drawn = { start, mark: kind.make({ stroke: color, strokeWidth: weight * unit, unit, listening: false }) };
        queue.push(drawn.mark);
        stretch(start);
      },
      mmoveAction: stretch,
      mupAction(point) {
        stretch(point);
        if (drawn) kind.finish?.(drawn.mark);
      },
    };
  };
