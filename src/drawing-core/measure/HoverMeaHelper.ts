import type { Engine } from '../engine/Engine';
import { drawText } from '../parts/drawText';
import type { Point } from '../parts/FigureData';
import { getDistance } from './getDistance';

/** The app's typeface: the labels are no part of the drawing. */
const FONT = 'Inter';
const FONT_PX = 14;
const MARGIN_PX = 5;
/** A label is twice as wide as its text would be in this size. */
const RULER_PX = 10;

/** A figure that knows its lengths and areas. */
export interface MeasuredPart {
  onHoverMeaLine(ctx: CanvasRenderingContext2D): void;
  onHoverMeaSquare?(ctx: CanvasRenderingContext2D): void;
}

/**
 * Draws length and area labels along figures, at a fixed size on the screen. `kof` is the number of context units per
 * plan unit: the zoom, for a tool that draws in screen pixels.
 */
export class HoverMeaHelper {
  constructor(private readonly engine: Engine) {}

  drawLineMeasure(ctx: CanvasRenderingContext2D, start: Point, end: Point, kof = 1): void {
    const { measure } = this.engine;
    const length = getDistance(start, end) / kof;
    this.drawLabel(ctx, `${measure.parseNumber(length * measure.val)}${measure.view}`, start, end, kof);
  }

  /** Draws the area's label across the middle of the box between two corners. */
  drawSquareMeasure(ctx: CanvasRenderingContext2D, corner: Point, opposite: Point, area: number, kof = 1): void {
    const { measure } = this.engine;
    const text = `${measure.parseNumber(Math.abs(area) * (measure.val / kof) ** 2, 2)}${measure.view}²`;
    const y = (corner.y + opposite.y) / 2;
    this.drawLabel(ctx, text, { x: corner.x, y }, { x: opposite.x, y }, kof);
  }

  /** Lets a figure draw its labels on the buffer. */
  onHoveLineSquare(part: MeasuredPart): void {
    const ctx = this.engine.canvas.buffCtx;
    ctx.beginPath();
    part.onHoverMeaLine(ctx);
    part.onHoverMeaSquare?.(ctx);
    ctx.stroke();
    ctx.closePath();
  }

  /** Draws a label along the segment, never upside down and never longer than the segment. */
  private drawLabel(ctx: CanvasRenderingContext2D, text: string, start: Point, end: Point, kof: number): void {
    const { texts, scale } = this.engine;
    const halfWidth = texts.measure({ name: FONT, size: RULER_PX }, text).width + MARGIN_PX;
    const factor = Math.min(kof / scale.val, getDistance(start, end) / (2 * halfWidth));
    if (!factor) return;
    const angle = Math.atan2(end.y - start.y, end.x - start.x);
    ctx.save();
    ctx.translate((start.x + end.x) / 2, (start.y + end.y) / 2);
    ctx.rotate(Math.abs(angle) > Math.PI / 2 ? angle + Math.PI : angle);
    ctx.scale(factor, factor);
    ctx.fillStyle = 'rgba(0,0,0, 0.5)';
    ctx.fillRect(-halfWidth, 0, 2 * halfWidth, -2 * FONT_PX);
    ctx.fillStyle = '#fff';
    drawText(ctx, texts, {
      text,
      position: { x: 0, y: -MARGIN_PX },
      font: { name: FONT, size: FONT_PX },
      align: 'center',
    });
    ctx.restore();
  }
}
