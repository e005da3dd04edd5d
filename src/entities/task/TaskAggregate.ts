import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { deepCopy } from '~/kernel/values/objects/deepCopy';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { scriptedClass } from '~/data/hooks/scriptedClass';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { FormInstanceDto } from '../form-instance/FormInstance';
import { type Task, taskFields } from './Task';

// The aggregate has a project of its own, and no path of projects.
const { projectId: _, projectsPath: __, ...storedFields } = taskFields;
const STORED_FIELDS = Object.keys(storedFields) as (keyof typeof storedFields)[];

type TaskFields = Pick<Task, keyof typeof storedFields | 'mspTaskId' | 'checklistId'>;

/** The data of a task. */
export type TaskDto = Partial<TaskFields & Pick<Task, 'ancestry' | 'projectId'>> & {
  id: string;
  formInstanceId?: string;
};

export interface TaskAggregateDto {
  task: TaskDto;
  formInstance: Partial<FormInstanceDto>;
}

const pathsOfTask = Object.fromEntries(
  [...STORED_FIELDS, 'mspTaskId', 'checklistId'].map((name) => [name, `task.${name}`]),
) as Record<keyof TaskFields, string>;

/** A task together with the form that holds its custom fields, under the hooks of that form. */
export class TaskAggregate extends scriptedClass<TaskAggregateDto, TaskFields & { formId?: string }>({
  ...pathsOfTask,
  formId: 'formInstance.formId',
}) {
  get type(): typeof ObjectType.TASK {
    return ObjectType.TASK;
  }

  get ancestryParents(): Partial<Record<string, string>> {
    return PathUtils.getLastIdsByTypes(this.content.task.ancestry);
  }

  get planId(): string | undefined {
    return this.ancestryParents.plan;
  }

  get sheetId(): string | undefined {
    return this.ancestryParents.sheet;
  }

  get escapedName(): EscapedHtml {
    return escapeHtml(this.title ?? '');
  }

  get projectId(): string | undefined {
    return this.content.task.projectId;
  }

  /** Without an id it is the outermost project above the task. */
  set projectId(id: string | undefined) {
    const [outermost = ''] = PathUtils.parsePathByTypes(this.content.task.ancestry).project ?? [];
    this.setValueByField('task.projectId', id || outermost);
  }

  /** The fields of the task and the form's id in one record, without their DTOs. */
  toPlainObject(): Record<string, unknown> {
    const { id, type, projectId, formId } = this;
    const fields = Object.fromEntries(STORED_FIELDS.map((name) => [name, this[name]]));
    return deepCopy({ id, type, ...fields, projectId, formId });
  }

  /** A part that a hook leaves out stays. */
  fromDTO(parts: Partial<TaskAggregateDto>): void {
    this.content = { ...this.content, ...deepCopy(parts) };
  }

  protected override readId({ task }: Partial<TaskAggregateDto>): string | undefined {
    return task?.id;
  }
}
