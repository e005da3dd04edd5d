import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import type { Point } from '../parts/FigureData';
import { DomHelper } from '../utils/DomHelper';

/** The source and destination rectangles, as for `drawImage`. */
type Rectangles = [x: number, y: number, w: number, h: number, dx: number, dy: number, dw: number, dh: number];

/**
 * During a gesture, moves and stretches the last picture with a CSS transform instead of drawing. The plan is redrawn
 * when the gesture ends.
 */
export class DomCanvasCtrl {
  private isMoving = false;
  private isScaling = false;
  /** The canvas holds an earlier view, transformed to match the current one. */
  private isSnapshot = false;
  /** The point of the plan that the finger holds. */
  private held: Point = { x: 0, y: 0 };
  /** The view that was drawn last. */
  private drawn = { zoom: 1, origin: { x: 0, y: 0 } };

  constructor(private readonly engine: Engine) {}

  start(): void {
    const { bus, dom } = this.engine;
    this.remember();
    dom.getHelperElement().addEventListener('contextmenu', (event) => event.preventDefault());
    bus.on(EngineEvents.drawing.endDrawing, '.dom-canvas-ctrl', () => this.leave());
  }

  stop(): void {
    this.engine.bus.off('.dom-canvas-ctrl');
    this.isMoving = this.isScaling = this.isSnapshot = false;
  }

  /** True while the picture is a transformed snapshot, over which nothing can be painted. */
  isWorking(): boolean {
    return this.isSnapshot;
  }

  /** True while the user is still panning or zooming, when a drawing would be outdated at once. */
  isInHand(): boolean {
    return this.isMoving || this.isScaling;
  }

  /** Starts a pan, by default from where the drag has begun. */
  doMoveStart(x?: number, y?: number): void {
    const { mouse, canvas } = this.engine;
    this.snapToPixels();
    const pivot = mouse.down ? this.toPivot(x ?? mouse.dragStart.x, y ?? mouse.dragStart.y) : this.toPivot(x, y);
    this.isMoving = true;
    this.held = canvas.getTransformedPoint(pivot.x, pivot.y);
  }

  doMove(x?: number, y?: number): void {
    this.bring(this.held, this.toPivot(x, y), this.engine.scale.val);
  }

  doMoveStop(): void {
    this.isMoving = false;
    this.end();
  }

  doScaleStart(): void {
    this.snapToPixels();
    this.isScaling = true;
  }

  /**
   * Zooms about a point of the screen, by default the pointer. Without `value`, the zoom comes from the pinch or wheel.
   */
  doScale(value?: number, x?: number, y?: number): void {
    const pivot = this.toPivot(x, y);
    const zoom = typeof value === 'number' ? value : this.engine.scale.getNewValue();
    this.bring(this.engine.canvas.getTransformedPoint(pivot.x, pivot.y), pivot, zoom);
  }

  doScaleStop(): void {
    this.isScaling = false;
    this.end();
  }

  /** Shows another view at once by transforming the old picture. The caller must request a drawing. */
  show(zoom: number, x: number, y: number): void {
    this.engine.canvas.setView(zoom, x, y);
    this.isSnapshot = true;
    this.stretch();
  }

  /** Brings the point (-x, -y) of the plan to the top left corner. */
  setOffset(x: number, y: number): void {
    this.show(this.engine.scale.val, -x, -y);
  }

  /** Copies what is now under a rectangle of the screen. */
  drawFromHelper(ctx: CanvasRenderingContext2D, ...[x, y, w, h, dx, dy, dw, dh]: Rectangles): void {
    const { ratio, left, top } = this.getStretch();
    const picture = this.engine.canvas.backgroundCanvas.getEl();
    if (!picture.width || !picture.height) return;
    ctx.save();
    ctx.beginPath();
    ctx.rect(dx, dy, dw, dh);
    ctx.clip();
    ctx.translate(dx, dy);
    ctx.scale(dw / w, dh / h);
    ctx.translate(left - x, top - y);
    const { density } = this.engine.canvas;
    ctx.scale(ratio / density, ratio / density);
    ctx.drawImage(picture, 0, 0);
    ctx.restore();
  }

  /** Some browsers draw nothing of a rectangle that begins outside the picture. */
  drawImage(
    ctx: CanvasRenderingContext2D,
    image: CanvasImageSource,
    ...[x, y, w, h, dx, dy, dw, dh]: Rectangles
  ): void {
    ctx.drawImage(image, Math.max(0, x), Math.max(0, y), w, h, dx - Math.min(0, x), dy - Math.min(0, y), dw, dh);
  }

  private toPivot(x = this.engine.mouse.x, y = this.engine.mouse.y): Point {
    return { x, y };
  }

  /**
   * Snaps the view to the whole pixels that the picture is drawn on. The difference of up to half a pixel would show
   * when zooming in.
   */
  private snapToPixels(): void {
    const { canvas, scale } = this.engine;
    if (this.isSnapshot) return;
    const { x, y } = canvas.getOrigin();
    canvas.setView(scale.val, -x / scale.val, -y / scale.val);
  }

  private bring(point: Point, pivot: Point, zoom: number): void {
    this.show(zoom, point.x - pivot.x / zoom, point.y - pivot.y / zoom);
  }

  private end(): void {
    if (!this.isInHand()) this.engine.drawing.draw();
  }

  private leave(): void {
    this.remember();
    if (this.isInHand()) return;
    this.isSnapshot = false;
    this.stretch();
  }

  private remember(): void {
    this.drawn = { zoom: this.engine.scale.val, origin: this.engine.canvas.getOrigin() };
  }

  /** The transform that makes the last picture match the current view. */
  private getStretch(): { ratio: number; left: number; top: number } {
    const { canvas, scale } = this.engine;
    const { zoom, origin } = this.drawn;
    const ratio = scale.val / zoom;
    const { x, y } = canvas.getOrigin();
    return { ratio, left: x - ratio * origin.x, top: y - ratio * origin.y };
  }

  private stretch(): void {
    const { ratio, left, top } = this.getStretch();
    DomHelper.setCSSTransform(this.engine.dom.getHelperElement(), left, top, 0, 0, ratio, 0);
  }
}
