import type { Point } from '../parts/FigureData';

export const getDistance = (a: Point, b: Point): number => Math.hypot(b.x - a.x, b.y - a.y);
