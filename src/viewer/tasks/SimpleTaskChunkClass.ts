import { type ColorValue, colorToStr } from '~/drawing-core/engine/colorToStr';
import { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { type Box, emptyBox } from '~/drawing-core/parts/Box';
import type { DrawOptions } from '~/drawing-core/parts/DrawOptions';
import type { Point } from '~/drawing-core/parts/FigureData';
import type { PartParams } from '~/drawing-core/parts/PartClass';
import type { DrawnPoint } from '~/drawing-core/tools/DrawnFigure';
import { TaskConst } from '~/entities/task/TaskConst';
import type { TaskState } from '~/vocabulary/TaskState';
import { drawMarker, drawTask, getPinRadius } from './drawPin';
import { getStateOfColor, OPENED_OUTLINE, pinLooks } from './pinLooks';
import type { TaskDraw, TaskFigureData } from './TaskFigureData';

const NO_COLOR = '#ccc';
const { S_TYPE } = TaskConst;

/** What changes on a pin while it is on the sheet. */
export interface PinChanges {
  color?: ColorValue;
  points?: readonly DrawnPoint[];
}

/** A task's pin. Its layer is the state of the task, which follows from its color. */
export class SimpleTaskChunkClass extends BasePartClass<TaskFigureData> {
  static readonly drawTask = drawTask;
  static readonly drawMarker = drawMarker;

  declare private taskState: TaskState;
  declare private taskDraw: TaskDraw;
  /** The zoom for which the box was measured. */
  declare private measuredZoom: number | undefined;

  override prepareParams(params: PartParams): void {
    params.layerGroup = S_TYPE;
    params.editing = true;
  }

  override init(figure: TaskFigureData): void {
    const { styles, taskDraw, points } = figure;
    const [tip] = points;
    if (!tip || !Number.isFinite(tip.x + tip.y)) throw new Error('a pin without a place');
    this.taskDraw = taskDraw;
    this.drawParams = {
      ...this.drawParams,
      lineWidth: styles.lineWidth,
      strokeStyle: styles.strokeStyle ? colorToStr(styles.strokeStyle) : NO_COLOR,
    };
    const { rad } = taskDraw;
    this.initBoundingBox([
      { x: tip.x + rad, y: tip.y },
      { x: tip.x - rad, y: tip.y },
      { x: tip.x - rad, y: tip.y - 3 * rad },
      { x: tip.x + rad, y: tip.y - 3 * rad },
    ]);
    this.measuredZoom = undefined;
    this.pointType = S_TYPE;
    this.hasSelection = this.hover = true;
    this.propTaskState(getStateOfColor(this.drawParams.strokeStyle!));
  }

  propTaskState(state?: TaskState): TaskState {
    if (!state) return this.taskState;
    this.taskState = this.layerName = state;
    this.visible = this.engine.layers.isLayerVisible(S_TYPE, state);
    return state;
  }

  override getBoundingBox(): Box {
    const { bbox, taskDraw } = this;
    const zoom = this.engine.scale.val;
    if (zoom === this.measuredZoom && taskDraw.focused === taskDraw.oldFocused) return bbox;
    this.measuredZoom = zoom;
    taskDraw.oldFocused = taskDraw.focused;
    const { x, y } = this.getCenterPoint();
    const r = this.getRadius();
    return Object.assign(bbox, { minx: x - r, maxx: x + r, miny: y - 2.5 * r, maxy: y, w: 2 * r, h: 2.5 * r });
  }

  override getExtent(): Box {
    const box = emptyBox();
    this.updateBboxByPoints(box, this.helpPoints);
    return box;
  }

  getCenterPoint(): Point {
    return this.figure.points[0]!;
  }

  getRadius(): number {
    return getPinRadius(this.taskDraw, this.engine.scale.val);
  }

  getInternalRadius(): number {
    return 0;
  }

  override draw(options: DrawOptions): void {
    const { canvas, scale } = this.engine;
    const color = this.drawParams.strokeStyle!;
    const { focused } = this.taskDraw;
    const ctx = canvas.buffCtx;
    ctx.lineWidth = this.getLineWidth({});
    const isLit = options.isHover || options.isSelection;
    const look = isLit ? undefined : pinLooks[color];
    const ownOutline = isLit || !focused ? options.strokeStyle : undefined;
    drawTask(
      ctx,
      this.figure.points,
      this.taskDraw,
      scale.val,
      look?.fill ?? color,
      look?.outline ?? ownOutline ?? OPENED_OUTLINE,
    );
  }

  override onHover(): void {
    this.draw({ isHover: true });
  }

  override drawHoverOverflow(): void {}

  getTaskId(): string | null {
    return this.figure.task?.id ?? null;
  }

  override updateFigure({ color, points }: PinChanges): void {
    const { figure } = this;
    if (color !== undefined) figure.styles = { ...figure.styles, fillStyle: color, strokeStyle: color };
    if (points) figure.points = points;
    if (color !== undefined || points) this.init(figure);
  }

  override partType(): string {
    return S_TYPE;
  }

  override canFocus(): boolean {
    return true;
  }

  override focus(): void {
    this.taskDraw.focused = true;
  }

  override unfocus(): void {
    this.taskDraw.focused = false;
  }
}
