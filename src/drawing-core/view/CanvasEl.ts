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

  /** A change of size clears the canvas, so an unchanged size is not set again. */
  setDimensions(w = this.getWidth(), h = this.getHeight()): void {
    if (w !== this.getWidth() || h !== this.getHeight()) Object.assign(this.getEl(), { width: w, height: h });
  }
}
