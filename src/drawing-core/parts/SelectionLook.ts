import { colorToStr } from '../engine/colorToStr';
import type { Engine } from '../engine/Engine';
import type { BasePartClass } from './BasePartClass';

type Step = 'fill' | 'line' | 'dash';

const DASH_PX = 5;
const SHADE = 'rgba(0,0,0, 0.2)';

const LOOKS: Readonly<Record<string, readonly Step[]>> = {
  dash: ['dash'],
  fill: ['fill'],
  line: ['line'],
  'dash-line': ['line', 'dash'],
  'dash-fill': ['fill', 'dash'],
  'line-fill': ['fill', 'line'],
  mixed: ['fill', 'line', 'dash'],
};

/** How a selected figure looks, as the start options say. */
export class SelectionLook {
  private steps = LOOKS.dash!;

  constructor(private readonly engine: Engine) {}

  start(): void {
    const type = this.engine.config.selectionFillType || 'dash';
    const steps = LOOKS[type];
    if (!steps) this.engine.log('selection-helper').error('wrong "selectionFillType" config value');
    this.steps = steps ?? LOOKS.dash!;
  }

  stop(): void {}

  draw(part: BasePartClass): void {
    for (const step of this.steps) this[step](part);
  }

  fill(part: BasePartClass): void {
    const { selectionFillColor = SHADE } = this.engine.config;
    part.draw({ isSelection: true, fillStyle: colorToStr(selectionFillColor) });
  }

  line(part: BasePartClass): void {
    const { selectionStrokeColor = SHADE, selectionLineJoin = 'miter', lineRatio } = this.engine.config;
    part.draw({
      isSelection: true,
      strokeStyle: colorToStr(selectionStrokeColor),
      lineJoin: selectionLineJoin,
      lineRatio,
    });
  }

  dash(part: BasePartClass): void {
    if (!part.canEdit()) return;
    const { canvas, scale } = this.engine;
    const ctx = canvas.buffCtx;
    const { minx, miny, w, h } = part.getBoundingBox();
    // Unlike other lines, the frame must not vanish on a plan that is zoomed out: "Delete" takes what is selected.
    ctx.lineWidth = 1 / scale.val;
    ctx.strokeStyle = '#fff';
    ctx.strokeRect(minx, miny, w, h);
    ctx.strokeStyle = '#000';
    this.updateDashSelection();
    ctx.strokeRect(minx, miny, w, h);
    ctx.setLineDash([]);
  }

  /** The dashes have the same length on the screen at any zoom. */
  updateDashSelection(): void {
    const { canvas, scale } = this.engine;
    canvas.buffCtx.setLineDash([DASH_PX / scale.val, DASH_PX / scale.val]);
  }
}
