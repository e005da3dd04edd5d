import type { Box } from '../parts/Box';
import type { Point } from '../parts/FigureData';

/** Where a hover or selection test is made, in units of the plan: a point, and an area around it or drawn by the user. */
export interface Clip extends Box, Point {
  /** False for an area that the user drew. */
  isSinglePoint?: boolean;
}
