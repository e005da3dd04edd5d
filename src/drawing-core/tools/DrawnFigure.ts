import type { PartData, Point } from '../parts/FigureData';

/** A point of a drawn figure. The first may keep the zoom at which it was drawn. */
export interface DrawnPoint extends Point {
  scale?: number;
}

/** The record that a tool makes of a drawing. */
export interface DrawnFigure extends PartData {
  type: string;
  name: string;
  styles: { fillStyle: string; strokeStyle: string; lineWidth: number };
  points: DrawnPoint[];
}
