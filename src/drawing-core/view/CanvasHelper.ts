export const CanvasHelper = {
  /** One pixel of the canvas for each of the page, whatever the screen has. */
  setHdpi: (canvas: HTMLCanvasElement, width: number, height: number): void =>
    void Object.assign(canvas, { width, height }),
};
