import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import type { Point } from '../parts/FigureData';

const REACH_PX = 5;
const MARKER_PX = 10;

/** Snaps the pointer to the nearest point of a figure, and marks the spot. Holding Shift disables it. */
export class Magnito {
  enable = true;
  /** The result of `find`, in screen pixels: a figure's point, or else the pointer. */
  x = 0;
  y = 0;
  private isWorking = false;
  private marker: Point | undefined;

  constructor(private readonly engine: Engine) {}

  start(): void {
    if (!this.isWorking) this.engine.area.clear();
    this.isWorking = true;
  }

  stop(): void {
    this.isWorking = false;
  }

  /** Makes the marker follow the pointer without calls of `find` by the tool. */
  freeDrawStart(): void {
    this.start();
    const { bus } = this.engine;
    const { move, leave, up } = EngineEvents.mouse;
    bus.off('.magnito').on(move, '.magnito', () => this.find());
    bus.on([leave, up], '.magnito', () => this.eraseMarker());
  }

  freeDrawStop(): void {
    this.stop();
    this.engine.bus.off('.magnito');
  }

  find(): void {
    const { mouse, keyboard, canvas } = this.engine;
    const isOn = this.enable && this.isWorking && !keyboard.isShift;
    const snapped = isOn ? this.findNearest() : undefined;
    ({ x: this.x, y: this.y } = snapped ? canvas.getRetransformedPoint(snapped.x, snapped.y) : mouse);
    this.eraseMarker();
    if (isOn) this.drawMarker();
  }

  /** Among equally near points, the topmost figure's wins. Hidden figures are skipped. */
  private findNearest(): Point | undefined {
    const { mouse, canvas, scale, crossing, drawing } = this.engine;
    const clip = canvas.getClip(mouse.x, mouse.y, REACH_PX);
    let best: (Point & { distance: number }) | undefined;
    for (const part of drawing.getPartsAround(clip)) {
      const nearest = part.canDraw() ? crossing.getNearestPoint(part, clip) : undefined;
      if (nearest && nearest.distance <= (best?.distance ?? REACH_PX / scale.val)) best = nearest;
    }
    return best;
  }

  private eraseMarker(): void {
    if (!this.marker) return;
    const { x, y } = this.marker;
    this.engine.area.clear({ x: x - MARKER_PX, y: y - MARKER_PX, w: 2 * MARKER_PX, h: 2 * MARKER_PX });
    this.marker = undefined;
  }

  private drawMarker(): void {
    const { x, y } = this;
    const { ctx } = this.engine.area;
    ctx.save();
    ctx.strokeStyle = 'rgb(0,0,0)';
    ctx.lineWidth = this.engine.scale.defLineWidth;
    ctx.beginPath();
    ctx.moveTo(x, y);
    ctx.lineTo(x + 0.5, y);
    ctx.rect(x - MARKER_PX / 2, y - MARKER_PX / 2, MARKER_PX, MARKER_PX);
    ctx.stroke();
    ctx.restore();
    this.marker = { x, y };
  }
}
