import type { ColorValue } from '~/drawing-core/engine/colorToStr';

export interface LabelLine {
  Text?: string;
  Font?: string;
  /** In units of a drawing that is 3025 units wide. On others, labels grow with the width. */
  Size?: number;
  Color?: ColorValue;
  /** The zoom, in percent, from which the line is shown. */
  VisibleAt?: number;
}

/** The label of an object, as hosts give it. */
export interface LabelSpecification {
  Lines?: readonly LabelLine[];
  /** How far the label's middle is from its usual place. */
  Position?: readonly [dx: number, dy: number];
  Scale?: number;
  Background?: ColorValue;
  /** In percent. Without it, the background is not seen. */
  BackOpacity?: number;
}
