/**
 * Returns a context that is rendered by the CPU, not the GPU. That is several times faster for many short lines, and
 * gives the same pixels on every device.
 */
export function getPaperContext(canvas = document.createElement('canvas')): CanvasRenderingContext2D {
  return canvas.getContext('2d', { willReadFrequently: true })!;
}
