import { clone } from '~/kernel/values/objects/clone';
import { TaskStateColors } from '~/vocabulary/TaskStateColors';
import { SimpleTaskClass } from './SimpleTaskClass';
import type { TaskRecord } from './TaskFigureData';
import type { TaskStartProps } from './TaskStartProps';

/** What a clone gets anew, or from the place where it is put. */
const OWN_FIELDS = ['id', 'code', 'clonedFromId', 'parentId', 'parentType', 'planId', 'projectId'] as const;

/** Pins a copy of a task. The copy is a new task: it begins as "opened". */
export class CloneTaskToolClass extends SimpleTaskClass {
  private taskId = '';

  setTaskId(taskId: string): void {
    this.taskId = taskId;
  }

  override canUseTool(): boolean {
    return Boolean(this.taskId);
  }

  override onStart(): void {
    this.taskId = '';
  }

  override onToolSelect(): void {
    super.onToolSelect();
    if (this.findSource()) this.setFillColor(TaskStateColors.opened);
  }

  override onMouseStart(): void {
    if (this.findSource()) super.onMouseStart();
    else this.engine.api.showCloneWarning?.();
  }

  override prepareStartProps(props: TaskStartProps): boolean {
    const source = this.findSource();
    if (!source) {
      this.engine.api.showCloneWarning?.();
      return false;
    }
    const copied: Partial<TaskRecord> = clone(source);
    for (const name of OWN_FIELDS) delete copied[name];
    Object.assign(props, copied, { clonedFromId: source.id, isClone: true });
    return true;
  }

  private findSource(): TaskRecord | undefined {
    return this.engine.api.getTaskData?.(this.taskId) ?? undefined;
  }
}
