import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import { CanvasHelper } from '../view/CanvasHelper';

interface Rect {
  x: number;
  y: number;
  w: number;
  h: number;
}

/** A transparent canvas over the picture, on which tools draw while the user drags. */
export class DrawingArea {
  readonly place = document.createElement('canvas');
  readonly ctx = this.place.getContext('2d')!;

  constructor(private readonly engine: Engine) {
    this.place.className = 'area-canvas can-click-area';
    // A finger rests on the canvas while aiming through the magnifier, which must not open a context menu.
    this.place.addEventListener('contextmenu', (event) => event.preventDefault());
  }

  start(): void {
    this.engine.bus.on(EngineEvents.offset.resize, '.area', () => {
      if (this.place.isConnected) this.fitSize();
    });
  }

  stop(): void {
    this.engine.bus.off('.area');
    this.detach();
  }

  clear({ x, y, w, h }: Rect = { x: 0, y: 0, w: this.place.width, h: this.place.height }): this {
    this.ctx.clearRect(x, y, w, h);
    return this;
  }

  attach(): this {
    this.fitSize();
    this.engine.dom.getHelperElement().after(this.place);
    return this;
  }

  detach(): this {
    this.place.remove();
    return this;
  }

  show(): this {
    this.place.style.display = 'block';
    return this;
  }

  hide(): this {
    this.place.style.display = 'none';
    return this;
  }

  /** Resizing also clears the canvas. */
  private fitSize(): void {
    const { w, h, density } = this.engine.canvas;
    CanvasHelper.setHdpi(this.place, w, h, density);
    this.ctx.scale(density, density);
  }
}
