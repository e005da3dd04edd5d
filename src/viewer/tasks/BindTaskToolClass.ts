import { clone } from '~/kernel/values/objects/clone';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import type { DrawnFigure, DrawnPoint } from '~/drawing-core/tools/DrawnFigure';
import type { TaskState } from '~/vocabulary/TaskState';
import { TaskStateColors } from '~/vocabulary/TaskStateColors';
import { SimpleTaskClass } from './SimpleTaskClass';
import type { TaskFigureData, TaskRecord } from './TaskFigureData';
import type { TaskStartProps } from './TaskStartProps';

type BindEnd = (point: DrawnPoint) => void;

/** What stands on the sheet until the user has confirmed the place. It is no task's pin. */
const PREVIEW = { id: 'BindingTaskId', type: 'BindingTaskType' } as const;

/** Places an existing task that lies on no sheet yet. */
export class BindTaskToolClass extends SimpleTaskClass {
  private taskId = '';
  private onBindEnd: BindEnd | undefined;

  setTaskId(taskId: string): void {
    this.taskId = taskId;
  }

  /** `onBindEnd` gets the place, in units of the plan. */
  setOnBindEnd(onBindEnd: BindEnd | undefined): void {
    this.onBindEnd = onBindEnd;
  }

  /** Takes the preview off the sheet. */
  cancelBind(): void {
    const { api, history } = this.engine;
    history.ignore(() => api.removeElement([PREVIEW.id]));
  }

  override canUseTool(): boolean {
    return Boolean(this.taskId);
  }

  override onStart(): void {
    this.taskId = '';
    this.onBindEnd = undefined;
  }

  override onToolSelect(): void {
    super.onToolSelect();
    this.cancelBind();
    this.showState(this.findTask());
  }

  override onMouseStart(): void {
    const task = this.findTask();
    if (!task) return this.engine.api.showBindError?.();
    this.cancelBind();
    this.showState(task);
    super.onMouseStart();
  }

  override prepareStartProps(props: TaskStartProps): boolean {
    const task = this.findTask();
    if (task) Object.assign(props, clone(task));
    else this.engine.api.showBindError?.();
    return Boolean(task);
  }

  override processFigureData(figure: DrawnFigure): DrawnFigure | undefined {
    const made = super.processFigureData(figure);
    return made && Object.assign(made, PREVIEW);
  }

  override onFigureAdded(part: BasePartClass): void {
    const [point] = (part.data() as TaskFigureData).points;
    if (this.taskId && point) this.onBindEnd?.(point);
  }

  private findTask(): TaskRecord | undefined {
    return this.engine.api.getTaskData?.(this.taskId) ?? undefined;
  }

  private showState(task: TaskRecord | undefined): void {
    if (task) this.setFillColor(TaskStateColors[task.state as TaskState] ?? TaskStateColors.opened);
  }
}
