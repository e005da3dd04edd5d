import type { Point } from '~/drawing-core/parts/FigureData';
import { OPENED_OUTLINE } from './pinLooks';
import type { TaskDraw } from './TaskFigureData';

const FOCUS_RATIO = 1.6;
/** A pin on a sheet that is shown whole still has to be seen, and hit with a finger. */
const LEAST_RADIUS_PX = 8;
const WHITE = 'rgb(255,255,255)';
const PICTURE_RATIO = 1.35;
/** The side of the square in which the picture's path is drawn. */
const PICTURE_SIDE = 24;
/** A written note: its lines are cut out of the paper. */
const PICTURE =
  'M4 2h16a2 2 0 0 1 2 2v16a2 2 0 0 1-2 2H4a2 2 0 0 1-2-2V4a2 2 0 0 1 2-2zM6 6v2.6h12V6zM6 10.7v2.6h12v-2.6zM6 15.4V18h7v-2.6z';
let picture: Path2D | undefined;

/** The radius of a pin's head in units of the plan. Zooming in does not enlarge pins on the screen. */
export function getPinRadius({ rad, focused }: TaskDraw, zoom: number): number {
  const size = zoom > 1 ? rad / zoom : Math.max(rad, LEAST_RADIUS_PX / zoom);
  return focused ? size * FOCUS_RATIO : size;
}

/** The drop with its tip at (x, y), whose head has the radius `r`. */
export function drawMarker(
  ctx: CanvasRenderingContext2D,
  x: number,
  y: number,
  r: number,
  fill: string,
  outline: string,
): void {
  const headY = y - 1.5 * r;
  ctx.beginPath();
  ctx.moveTo(x, y);
  ctx.quadraticCurveTo(x - r, y - r, x - r, headY);
  ctx.arc(x, headY, r, Math.PI, 0);
  ctx.quadraticCurveTo(x + r, y - r, x, y);
  ctx.fillStyle = fill;
  ctx.fill();
  ctx.strokeStyle = outline;
  ctx.stroke();
}

function drawPicture(ctx: CanvasRenderingContext2D, x: number, y: number, side: number): void {
  picture ??= new Path2D(PICTURE);
  ctx.save();
  ctx.translate(x - side / 2, y - side / 2);
  ctx.scale(side / PICTURE_SIDE, side / PICTURE_SIDE);
  ctx.fillStyle = WHITE;
  ctx.fill(picture, 'evenodd');
  ctx.restore();
}

/** Draws a pin at the first point, in the units of any context. */
export function drawTask(
  ctx: CanvasRenderingContext2D,
  [tip]: readonly Point[],
  taskDraw: TaskDraw,
  zoom: number,
  fill: string,
  outline = OPENED_OUTLINE,
): void {
  if (!tip) return;
  const r = getPinRadius(taskDraw, zoom);
  drawMarker(ctx, tip.x, tip.y, r, fill, outline);
  const headY = tip.y - 1.5 * r;
  if (taskDraw.focused) return drawPicture(ctx, tip.x, headY, PICTURE_RATIO * r);
  ctx.beginPath();
  ctx.arc(tip.x, headY, r / 2, 0, 2 * Math.PI);
  ctx.fillStyle = WHITE;
  ctx.fill();
  ctx.strokeStyle = outline;
  ctx.stroke();
}
