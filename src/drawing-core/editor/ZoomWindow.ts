import { AnimateControl } from '../engine/AnimateControl';
import type { Engine } from '../engine/Engine';
import { makeDiv } from '../engine/makeDiv';
import { CanvasHelper } from '../view/CanvasHelper';
import './editor.css';

const SIZE_PX = 50;
const HALF_PX = SIZE_PX / 2;
/** How far above the pointer the window is placed, so that the finger does not cover it. */
const LIFT_PX = 100;
const CROSS_PX = 20;

export interface ZoomWindowOptions {
  /** A cross in the middle, in place of what the tool draws. */
  cross?: boolean;
}

/** A small window above the finger that shows the part of the picture under it. */
export class ZoomWindow {
  private readonly ctx = document.createElement('canvas').getContext('2d')!;
  private readonly element = makeDiv('fenpoint-zoom-window', this.ctx.canvas);
  private readonly loop = new AnimateControl(() => this.draw());
  private options: ZoomWindowOptions = {};
  private source: HTMLCanvasElement | undefined;

  constructor(private readonly engine: Engine) {
    const density = CanvasHelper.getDensity();
    CanvasHelper.setHdpi(this.ctx.canvas, SIZE_PX, SIZE_PX, density);
    this.ctx.scale(density, density);
  }

  stop(): void {
    this.hide();
    this.detachDraw();
  }

  /** A canvas that lies over the picture, and so has to be shown too. */
  attachDraw(source: HTMLCanvasElement): void {
    this.source = source;
  }

  detachDraw(): void {
    this.source = undefined;
  }

  /** Options are kept for later calls. `true` resets them to the defaults. */
  show(options: true | ZoomWindowOptions): void {
    this.options = options === true ? {} : { ...this.options, ...options };
    this.draw();
    this.engine.dom.getBaseElement().append(this.element);
    this.loop.startRender();
  }

  hide(): void {
    this.loop.stopRender();
    this.element.remove();
  }

  private draw(): void {
    const { ctx, source } = this;
    const { x, y } = this.engine.mouse;
    const region = [x - HALF_PX, y - HALF_PX, SIZE_PX, SIZE_PX, 0, 0, SIZE_PX, SIZE_PX] as const;
    this.element.style.transform = `translate3d(${Math.floor(x - HALF_PX)}px, ${Math.floor(y - LIFT_PX)}px, 0)`;
    ctx.clearRect(0, 0, SIZE_PX, SIZE_PX);
    this.engine.gesture.drawFromHelper(ctx, ...region);
    if (this.options.cross) this.drawCross();
    else if (source?.width && source.height) {
      const { density } = this.engine.canvas;
      const [left, top, side] = [x - HALF_PX, y - HALF_PX, SIZE_PX].map((value) => value * density);
      ctx.drawImage(source, left!, top!, side!, side!, 0, 0, SIZE_PX, SIZE_PX);
    }
  }

  private drawCross(): void {
    const { ctx } = this;
    ctx.beginPath();
    ctx.moveTo(HALF_PX - CROSS_PX / 2, HALF_PX);
    ctx.lineTo(HALF_PX + CROSS_PX / 2, HALF_PX);
    ctx.moveTo(HALF_PX, HALF_PX - CROSS_PX / 2);
    ctx.lineTo(HALF_PX, HALF_PX + CROSS_PX / 2);
    ctx.strokeStyle = '#000';
    ctx.stroke();
  }
}
