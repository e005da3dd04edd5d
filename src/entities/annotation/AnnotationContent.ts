import type { Point } from '../task/Point';
import { AnnotationStyle } from './AnnotationStyle';

/** A figure as the plan viewer draws it. */
export class AnnotationContent {
  /** The annotation's too. */
  id?: string;
  name?: string;
  type?: string;
  points: Point[] = [];
  position?: unknown;
  styles = new AnnotationStyle();
  text?: string;
  font?: unknown;
}
