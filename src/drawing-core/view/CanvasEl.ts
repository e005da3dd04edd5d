import { getPaperContext } from './getPaperContext';

interface CanvasOptions {
  name: string;
  className: string;
}

/** A canvas of the engine that stays off the page unless somebody puts it there. */
export class CanvasEl {
  private readonly ctx = getPaperContext();

  constructor({ name, className }: CanvasOptions) {
    this.ctx.canvas.className = `${className} ${name}`;
  }

  getCtx(): CanvasRenderingContext2D {
    return this.ctx;
  }

  getEl(): HTMLCanvasElement {
    return this.ctx.canvas;
  }

  getWidth(): number {
    return this.ctx.canvas.width;
  }

  getHeight(): number {
    return this.ctx.canvas.height;
  }

  /** A new size empties it; the same leaves it alone. */
  setDimensions(w = this.getWidth(), h = this.getHeight()): void {
    if (w !== this.getWidth() || h !== this.getHeight()) CanvasHelper.setHdpi(this.getEl(), w, h);
  }
}

export const CanvasHelper = {
  /** One pixel of the canvas for each of the page, whatever the screen has. */
  setHdpi: (canvas: HTMLCanvasElement, width: number, height: number): void =>
    void Object.assign(canvas, { width, height }),
};
