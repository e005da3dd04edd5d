/**
 * A context that the processor paints, not the graphics card: many short lines are several times faster so, and the same
 * to the pixel on every device.
 */
export function getPaperContext(canvas = document.createElement('canvas')): CanvasRenderingContext2D {
  return canvas.getContext('2d', { willReadFrequently: true })!;
}
