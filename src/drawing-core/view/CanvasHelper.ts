/** A canvas of more pixels is hardly sharper, but slower to paint. */
const MOST_DENSITY = 2;

export const CanvasHelper = {
  /** How many pixels of a canvas lie side by side in one CSS pixel, so that a dense screen shows sharp lines. */
  getDensity: (): number => Math.min(MOST_DENSITY, Math.max(1, Math.round(window.devicePixelRatio))),

  /** Gives a canvas this size on the page. */
  setHdpi(canvas: HTMLCanvasElement, width: number, height: number, density = 1): void {
    Object.assign(canvas, { width: width * density, height: height * density });
    Object.assign(canvas.style, { width: `${width}px`, height: `${height}px` });
  },
};
