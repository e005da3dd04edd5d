import type { Point } from '../task/Point';
import { AnnotationStyle } from './AnnotationStyle';

/** A figure as the plan viewer draws it. */
export class AnnotationContent {
  /** The same as the annotation's id. */
  id?: string;
  name?: string;
  type?: string;
  points: Point[] = [];
  position?: unknown;
  styles = new AnnotationStyle();
  text?: string;
  font?: unknown;
}
