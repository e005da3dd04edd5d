import type { DrawnPoint } from '../tools/DrawnFigure';

export const FenpointToolsHelper = {
  /** Converts a size in screen pixels to plan units, at the zoom at which the points were drawn. */
  getScaledValue: (points: readonly DrawnPoint[], value: number): number => value / (Number(points[0]?.scale) || 1),
};
