import type { ColorValue } from '../engine/colorToStr';

export interface Point {
  x: number;
  y: number;
}

/** The plain record that a figure is made from. The figure keeps it, and writes its id into it. */
export interface PartData {
  id?: string;
  /** The name of the part class. Needed when the record is added through `api.addElement`. */
  name?: string;
  /** The path of the figure's sheet. */
  ancestry?: string;
  /** In radians, about the middle of the figure's box. */
  angle?: number;
}

export type PathComponent =
  | { type: 'MOVE_TO' | 'LINE_TO'; point: Point }
  /** One or two control points and the end. */
  | { type: 'CURVE_TO' | 'CUBIC_CURVE_TO'; points: readonly Point[] };

/** The receiver of a path: a canvas context, or any object that collects the figure's shape. */
export type PathTarget = Pick<CanvasPath, 'moveTo' | 'lineTo' | 'quadraticCurveTo' | 'bezierCurveTo'>;

export interface PathFigureData extends PartData {
  components: readonly PathComponent[];
  parameters?: { color?: ColorValue; filled?: boolean; 'line-join'?: CanvasLineJoin };
}

export interface TextFont {
  name: string;
  /** In units of the plan. */
  size: number;
  color?: ColorValue;
  align?: CanvasTextAlign;
  /** In radians, about the position. */
  rotation?: number;
  'width-scale'?: number;
}

export interface TextFigureData extends PartData {
  position: Point;
  text?: string;
  font: TextFont;
  align?: CanvasTextAlign;
  baseline?: CanvasTextBaseline;
}

export interface ImageFigureData extends PartData {
  bounds: { 'left-top': Point; 'right-bottom': Point };
  'image-url'?: string;
}
