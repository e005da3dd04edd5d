import type { Box } from '../parts/Box';
import type { Point } from '../parts/FigureData';

/** Where hovering or selecting is tested, in units of the plan: a point, and an area around it or drawn by hand. */
export interface Clip extends Box, Point {
  /** False for an area that the user drew. */
  isSinglePoint?: boolean;
}
