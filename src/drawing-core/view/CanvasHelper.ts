export const CanvasHelper = {
  /** Despite its name, uses one canvas pixel per CSS pixel, whatever the screen's density. */
  setHdpi: (canvas: HTMLCanvasElement, width: number, height: number): void =>
    void Object.assign(canvas, { width, height }),
};
