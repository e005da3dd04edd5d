import type { Clip } from '../elements/Clip';
import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import { DomHelper } from '../utils/DomHelper';
import { LateRelease } from '../utils/LateRelease';
import { CanvasEl } from './CanvasEl';
import { CanvasHelper } from './CanvasHelper';
import { getPaperContext } from './getPaperContext';
import { type Box, emptyBox } from '../parts/Box';
import type { Point } from '../parts/FigureData';

type Picture = HTMLCanvasElement | HTMLImageElement;

/** What a canvas shows: the zoom, and where the plan's origin is, both in CSS pixels. */
interface View extends Point {
  zoom: number;
  /** The canvas's own pixels in a CSS pixel. */
  density?: number;
}

/**
 * The picture. Figures are painted on the buffer, in units of the plan; the background keeps the last finished drawing,
 * over which hover and selection are shown; the display is what the user sees.
 */
export class Canvases {
  w = 0;
  h = 0;
  /** The pixels of all canvases in one CSS pixel. Everything else here counts in CSS pixels. */
  density = 1;
  /** The zoom at which the whole model fits the device's screen. */
  screenRatio = 0;
  /** The part of the plan that is in view. */
  readonly bbox = emptyBox();
  /** The context of the display. */
  ctx!: CanvasRenderingContext2D;
  readonly buffCanvas = new CanvasEl({ name: 'buffCanvas', className: 'fenpoint-bg-canvas' });
  readonly backgroundCanvas = new CanvasEl({ name: 'bgCanvas', className: 'fenpoint-bg-canvas' });
  /** The context that figures paint on. `paintOn` swaps it while tiles or a print are painted, so never keep it. */
  buffCtx = this.buffCanvas.getCtx();
  private readonly model = emptyBox();
  private shown: View = { zoom: 1, x: 0, y: 0 };
  private readonly release = new LateRelease(() => this.setHiddenSize(0, 0));

  constructor(private readonly engine: Engine) {}

  start(): void {
    const { bus, config, dom } = this.engine;
    this.ctx = getPaperContext(dom.getCanvasElement());
    this.dropModelBbox();
    this.release.cancel();
    this.density = CanvasHelper.getDensity();
    this.resize();
    this.clearBg();
    if (config.debug.showCanvases) this.showCanvases();
    bus.on(EngineEvents.offset.resize, '.canvas', () => {
      this.followTurn();
      this.resize();
    });
  }

  stop(): void {
    this.engine.bus.off('.canvas');
    this.dropModelBbox();
    // A size of zero frees the canvas's memory now, without waiting for garbage collection.
    CanvasHelper.setHdpi(this.ctx.canvas, 0, 0);
    this.release.schedule();
    for (const hidden of [this.buffCanvas, this.backgroundCanvas]) hidden.getEl().remove();
  }

  /** Shows the plan at a zoom, with the point (x, y) in the top left corner. */
  setView(zoom: number, x: number, y: number): void {
    if (zoom !== this.engine.scale.val) this.engine.scale.setScale(zoom);
    this.engine.offset.update(x, y);
    this.updateBbox();
  }

  updateBbox(): void {
    const start = this.getTransformedPoint(0, 0);
    const end = this.getTransformedPoint(this.w, this.h);
    const { x: minx, y: miny } = start;
    Object.assign(this.bbox, { minx, miny, maxx: end.x, maxy: end.y, w: end.x - minx, h: end.y - miny });
    this.updateMouseOffsetPos();
    this.applyView();
  }

  updateScreenRatio(): void {
    this.screenRatio = this.engine.scale.calcMinScale(screen.width, screen.height, this.model.w, this.model.h);
  }

  /** Where the plan's origin is drawn, on a whole pixel, so that a picture can be moved instead of drawn again. */
  getOrigin(): Point {
    const { scale, offset } = this.engine;
    const snap = (value: number) => Math.round(value * this.density) / this.density;
    return { x: snap(-offset.x * scale.val), y: snap(-offset.y * scale.val) };
  }

  /** Sets the buffer's transform to the current view, so that figures paint in units of the plan. */
  applyView(): void {
    this.shown = { zoom: this.engine.scale.val, density: this.density, ...this.getOrigin() };
    this.resetTransform();
  }

  /** Restores the buffer's transform, which a text or a failed figure may have changed. */
  resetTransform(): void {
    const { zoom, x, y, density = 1 } = this.shown;
    this.buffCtx.setTransform(zoom * density, 0, 0, zoom * density, x * density, y * density);
  }

  /** Runs `paint` with `buffCtx` set to another canvas. */
  paintOn(ctx: CanvasRenderingContext2D, shown: View, paint: () => void): void {
    const usual = { ctx: this.buffCtx, shown: this.shown };
    this.buffCtx = ctx;
    this.shown = shown;
    this.resetTransform();
    try {
      paint();
    } finally {
      this.buffCtx = usual.ctx;
      this.shown = usual.shown;
    }
  }

  /** Turns what is drawn next to the left, about a point of the plan. The caller restores the context. */
  rotateAroundPoint(ctx: CanvasRenderingContext2D, angle: number, x: number, y: number): void {
    ctx.translate(x, y);
    ctx.rotate(-angle);
    ctx.translate(-x, -y);
  }

  /** From the screen to the plan. */
  getTransformedPoint(x: number, y: number): Point {
    const { scale, offset } = this.engine;
    return { x: offset.x + x / scale.val, y: offset.y + y / scale.val };
  }

  /** From the plan to the screen. */
  getRetransformedPoint(x: number, y: number): Point {
    const { scale, offset } = this.engine;
    return { x: (x - offset.x) * scale.val, y: (y - offset.y) * scale.val };
  }

  /** The point of the plan under a point of the screen, and the square around it. */
  getClip(x: number, y: number, reachPx: number): Clip {
    const start = this.getTransformedPoint(x - reachPx, y - reachPx);
    const end = this.getTransformedPoint(x + reachPx, y + reachPx);
    const size = { w: end.x - start.x, h: end.y - start.y };
    return { minx: start.x, miny: start.y, maxx: end.x, maxy: end.y, ...size, ...this.getTransformedPoint(x, y) };
  }

  updateMouseOffsetPos(): void {
    const { mouse } = this.engine;
    const { x, y } = this.getTransformedPoint(mouse.x, mouse.y);
    mouse.ox = x;
    mouse.oy = y;
  }

  /** Fills with the color of the paper. */
  clear(ctx = this.ctx): void {
    ctx.resetTransform();
    ctx.fillStyle = this.engine.config.clearColor;
    ctx.fillRect(0, 0, ctx.canvas.width, ctx.canvas.height);
  }

  clearBuffer(): void {
    this.clear(this.buffCtx);
    this.applyView();
  }

  clearBg(): void {
    this.clear(this.backgroundCanvas.getCtx());
  }

  clearAll(): void {
    if (this.engine.isStopped()) return;
    this.clear();
    this.clearBuffer();
    this.clearBg();
  }

  /** Makes the browser paint what was drawn on the buffer. */
  paintNow(): void {
    const { canvas } = this.buffCtx;
    if (canvas.width && canvas.height) this.buffCtx.getImageData(0, 0, 1, 1);
  }

  /** Begins an overlay: copies the finished drawing to the buffer, to be painted over. */
  drawBgToBuffer(x = 0, y = 0): void {
    this.buffCtx.resetTransform();
    this.copy(this.backgroundCanvas.getEl(), this.buffCtx, x, y);
    this.applyView();
  }

  /** What is on the buffer becomes the finished drawing. */
  drawBufferToBg(): void {
    this.drawToBg(this.buffCtx.canvas);
  }

  drawBufferToDisplay(): void {
    this.drawToDisplay(this.buffCtx.canvas);
  }

  bgToDisplay(): void {
    this.drawToDisplay(this.backgroundCanvas.getEl());
  }

  drawToBg(image: Picture, x = 0, y = 0): void {
    this.copy(image, this.backgroundCanvas.getCtx(), x, y);
  }

  drawToDisplay(image: Picture, x = 0, y = 0): void {
    this.copy(image, this.ctx, x, y);
  }

  /** Copies the model, as the screen shows it, into the corner of another canvas. */
  drawModelTo(ctx: CanvasRenderingContext2D, w: number, h: number): void {
    const { x, y } = this.getRetransformedPoint(this.model.minx, this.model.miny);
    const ratio = this.engine.scale.val * this.density;
    const corner = [x, y].map((value) => Math.floor(value * this.density)) as [number, number];
    ctx.drawImage(this.ctx.canvas, ...corner, this.model.w * ratio, this.model.h * ratio, 0, 0, w, h);
  }

  dropModelBbox(): void {
    Object.assign(this.model, emptyBox());
  }

  /** Widens the model's box by a figure's. A box that is not finite is ignored, or it would hide all other figures. */
  processModelBbox({ minx, miny, maxx, maxy }: Box): void {
    if (!Number.isFinite(minx + miny + maxx + maxy)) return;
    const { model } = this;
    model.minx = Math.min(model.minx, minx);
    model.miny = Math.min(model.miny, miny);
    model.maxx = Math.max(model.maxx, maxx);
    model.maxy = Math.max(model.maxy, maxy);
    model.w = model.maxx - model.minx;
    model.h = model.maxy - model.miny;
  }

  /** The bounding box of all figures. */
  getModelBox(): Readonly<Box> {
    return this.model;
  }

  getModelWidth(): number {
    return this.model.w;
  }

  getModelHeight(): number {
    return this.model.h;
  }

  getModelOffset(): Point {
    return { x: this.model.minx, y: this.model.miny };
  }

  getScreenImage(type = 'image/png'): string | undefined {
    try {
      return this.ctx.canvas.toDataURL(type);
    } catch (failure) {
      this.engine.log('canvas').winJsLog('the picture cannot be read', failure);
      return undefined;
    }
  }

  /**
   * On a phone that is turned, the middle of the view stays. At any other change, as when the keyboard opens, the
   * corner does.
   */
  private followTurn(): void {
    const { offset, scale } = this.engine;
    const [growth, rise] = [offset.width - this.w, offset.height - this.h];
    const isTurn = this.w && growth * rise < 0;
    if (isTurn) offset.update(offset.x - growth / 2 / scale.val, offset.y - rise / 2 / scale.val);
  }

  private resize(): void {
    const { width, height } = this.engine.offset;
    this.w = width;
    this.h = height;
    this.setSize(width, height);
    this.updateBbox();
    this.updateScreenRatio();
  }

  private setSize(w: number, h: number): void {
    const { density } = this;
    CanvasHelper.setHdpi(this.ctx.canvas, w, h, density);
    this.setHiddenSize(w * density, h * density);
  }

  private setHiddenSize(w: number, h: number): void {
    for (const hidden of [this.buffCanvas, this.backgroundCanvas]) hidden.setDimensions(w, h);
  }

  private showCanvases(): void {
    const shown = [
      [this.backgroundCanvas, '60%'],
      [this.buffCanvas, '30%'],
    ] as const;
    for (const [canvas, left] of shown) {
      Object.assign(canvas.getEl().style, { display: 'block', left, zIndex: 1 });
      DomHelper.insertAfter(canvas.getEl(), this.engine.dom.getHelperElement());
    }
  }

  /** A canvas without a size can't be drawn. */
  private copy(image: Picture, to: CanvasRenderingContext2D, x: number, y: number): void {
    if (image.width && image.height) to.drawImage(image, x, y);
  }
}
