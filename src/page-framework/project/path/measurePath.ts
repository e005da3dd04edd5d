import type { TaskPathItem } from './TaskPathItem';

/** The padding on both sides of a separator. */
const SEPARATOR_PADDING_PX = 16;

let ruler: CanvasRenderingContext2D | undefined;

/** The width of a path on one line, in pixels. `lineFont` is written as in CSS. */
export function measurePath(items: readonly TaskPathItem[], lineFont: string): number {
  ruler ??= document.createElement('canvas').getContext('2d')!;
  ruler.font = lineFont;
  const widthOf = ({ name, separator }: TaskPathItem) =>
    Math.ceil(ruler!.measureText(name).width + ruler!.measureText(separator).width) +
    (separator ? SEPARATOR_PADDING_PX : 0);
  return items.reduce((sum, item) => sum + widthOf(item), 0);
}
