import { FenpointPromptEventSender } from '~/drawing-core/editor/FenpointPromptEventSender';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import type { DrawnFigure } from '~/drawing-core/tools/DrawnFigure';
import { TaskConst } from '~/entities/task/TaskConst';
import { PlanEvents } from '../PlanEvents';
import { PlanHostEvents } from '../PlanHostEvents';
import { drawTask, getPinRadius } from './drawPin';
import { makeTaskDraw } from './TaskFigureData';
import { TaskBaseClass } from './TaskBaseClass';
import { makeStartProps, type TaskStartProps } from './TaskStartProps';

const { DEFAULT_COLOR, LINE_WIDTH } = TaskConst.TASK_ICON;

/** Pins a new task. The host is asked for its title after the release. */
export class SimpleTaskClass extends TaskBaseClass {
  private fillColor: string = DEFAULT_COLOR;
  /** The task that is being placed, until the host has answered. */
  private startProps: TaskStartProps | undefined;

  setFillColor(color: string): void {
    this.fillColor = color;
  }

  resetFillColor(): void {
    this.fillColor = DEFAULT_COLOR;
  }

  override onToolDeselect(): void {
    this.startProps = undefined;
    this.resetFillColor();
    // Whoever has placed a copy, or a task in a room, expects a new task from the group's button.
    this.parentGroup()?.setDefaultTool();
    super.onToolDeselect();
  }

  override onMouseStart(): void {
    this.startProps = undefined;
    super.onMouseStart();
    this.onMouseMove();
  }

  override onMouseMove(): void {
    const { area, scale } = this.engine;
    this.points = [this.getPointer()];
    const { ctx } = area.clear();
    const look = makeTaskDraw();
    ctx.lineWidth = LINE_WIDTH;
    drawTask(ctx, this.points, { ...look, rad: getPinRadius(look, scale.val) * scale.val }, 1, this.fillColor);
  }

  override onMouseEnd(): void {
    this.engine.editor.hideZoom();
    this.createStartProps();
  }

  /** Completes the record of the task. Returns false if it cannot be placed. */
  prepareStartProps(_props: TaskStartProps): boolean {
    return true;
  }

  /** The end of the placing: makes the pin if the task has a title. */
  onParentMouseEnd(): void {
    super.onMouseEnd();
  }

  override createFigureData(): DrawnFigure | undefined {
    const figure = super.createFigureData();
    if (figure) figure.styles = { fillStyle: this.fillColor, strokeStyle: this.fillColor, lineWidth: LINE_WIDTH };
    return figure;
  }

  override processFigureData(figure: DrawnFigure): DrawnFigure | undefined {
    const task = this.startProps;
    this.startProps = undefined;
    if (!task || task.title === null || !figure.points.length) return undefined;
    return Object.assign(figure, { id: task.id, task, taskDraw: makeTaskDraw(), isOwn: true });
  }

  /** The next tap is meant for the card of the new pin, or for the sheet; it must not place another task. */
  override onFigureAdded(part: BasePartClass): void {
    this.engine.api.setDefaultState();
    this.engine.tooltip.showTip(part);
  }

  protected createStartProps(): void {
    const [tip] = this.points;
    if (tip) tip.scale = this.engine.scale.val;
    const props = makeStartProps(this.points);
    if (!this.prepareStartProps(props)) return this.onParentMouseEnd();
    this.startProps = props;
    FenpointPromptEventSender(this.engine, PlanHostEvents.taskPromptCaught, PlanEvents.task.onPrompt, props, () => {
      // The host may answer late, when another task or tool is already in use.
      if (this.startProps === props) this.onParentMouseEnd();
    });
  }
}
