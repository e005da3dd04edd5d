import type { DrawnPoint } from '../tools/DrawnFigure';

export const FenpointToolsHelper = {
  /** A size that was so many pixels on the screen when the points were drawn, in units of the plan. */
  getScaledValue: (points: readonly DrawnPoint[], value: number): number => value / (Number(points[0]?.scale) || 1),
};
