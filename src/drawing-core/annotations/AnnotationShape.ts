import type { Point } from '../parts/FigureData';
import type { DrawnPoint } from '../tools/DrawnFigure';

/** At least two, but for a pen's single dot. */
export type ShapePoints = readonly [DrawnPoint, DrawnPoint, ...DrawnPoint[]];

/** A kind of annotation as plain geometry: the same for the figure on the plan and for the tool's preview. */
export interface AnnotationShape {
  /** Names the hit test. */
  pointType: string;
  /** The points that the shape lies within; its own, unless said here. */
  getHelpPoints?(points: ShapePoints): readonly Point[];
  addPath(path: CanvasPath, points: ShapePoints): void;
}
