import type { Point } from '../parts/FigureData';
import type { DrawnPoint } from '../tools/DrawnFigure';

/** At least two points, except for a single dot of the pen. */
export type ShapePoints = readonly [DrawnPoint, DrawnPoint, ...DrawnPoint[]];

/** A kind of annotation as plain geometry: the same for the figure on the plan and for the tool's preview. */
export interface AnnotationShape {
  /** Selects the hit test. */
  pointType: string;
  /** The points that bound the shape. Defaults to the shape's own points. */
  getHelpPoints?(points: ShapePoints): readonly Point[];
  addPath(path: CanvasPath, points: ShapePoints): void;
}
