import { onEvents } from '~/kernel/base/onEvents';
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Acl } from '~/access/Acl';
import type { Engine } from '~/drawing-core/engine/Engine';
import { HostEvents } from '~/drawing-core/engine/HostEvents';
import type { Task } from '~/entities/task/Task';
import { TaskConst } from '~/entities/task/TaskConst';
import { TaskOverdue } from '~/entities/task/TaskOverdue';
import { toDueDay } from '~/entities/task/toDueDay';
import { onTap } from '~/page-framework/dom/onTap';
import { Templater } from '~/page-framework/dom/Templater';
import type { CloneTaskToolClass } from '~/viewer/tasks/CloneTaskToolClass';
import type { TaskFigureData, TaskRecord } from '~/viewer/tasks/TaskFigureData';
import { TL_CONST } from '~/viewer/tasks/TL_CONST';
import { DueState } from '~/vocabulary/DueState';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { CommentEvents } from '~/vocabulary/events/entities/CommentEvents';
import { EditorViewEvents } from '~/vocabulary/events/plans/EditorViewEvents';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskState } from '~/vocabulary/TaskState';
import { OpenEditTask } from '../../tasks/dialog/OpenEditTask';
import { BindTaskMode } from '../BindTaskMode';
import { SheetTip } from './SheetTip';

const DATE = 'dd/mm/yyyy';

const getMarkup = () =>
  Templater.get('editor/hover-task-container', { '{{task-content-title}}': Templater.get('editor/task-hover')! })!;

const getDates = ({ createdDate, dueDate }: Partial<Task>) =>
  [createdDate, dueDate && toDueDay(dueDate)]
    .filter(Boolean)
    .map((date) => TimeProcessor.format(date, DATE))
    .join(' - ');

/** The card of a tapped pin: what the task is about, and the way to it. It stays current while it is shown. */
export class TaskHoverTooltipClass {
  private readonly tip = new SheetTip(
    {
      id: '',
      code: '',
      title: '',
      state: '',
      comments: '' as number | string,
      attach: '' as number | string,
      dates: '',
      dueState: DueState.NORMAL as DueState,
      canClone: false,
      canOpenTask: false,
    },
    getMarkup,
  );
  private readonly comments = new Set<string>();
  private readonly attachments = new Set<string>();
  private readonly reads = latestOnly();

  install(engine: Engine): void {
    const { api, tools, tooltip } = engine;
    this.tip.install(engine, TaskConst.S_TYPE);
    api.on(HostEvents.tooltipDraw, (figure) => {
      const { task } = figure as Partial<TaskFigureData>;
      if (task) this.show(task);
    });

    onTap(this.tip.element, 'do-open-task', () => OpenEditTask(this.tip.scope.id));
    onTap(this.tip.element, 'do-clone-task', () => {
      (tools.getTool(TL_CONST.CLONE_TASK) as CloneTaskToolClass).setTaskId(this.tip.scope.id);
      api.selectTool(TL_CONST.CLONE_TASK);
    });

    this.followTask(() => tooltip.hideTip());
    onEvents(EditorViewEvents.setViewToTask, (taskId) => {
      const showTip = () => {
        const pin = api.getElementById(taskId);
        if (pin) tooltip.showTip(pin);
      };
      // The drawing still paints its overlay after this event, which would wipe out the pin's larger look.
      if (api.isDrawing()) api.one(HostEvents.drawEnd, () => queueMicrotask(showTip));
      else showTip();
    });
  }

  private followTask(hide: () => void): void {
    // A new task gets its number from the server.
    onEvents(
      [ProjectTaskEvents.onCreated, ProjectTaskEvents.onUpdated],
      ({ id }) => id === this.tip.scope.id && this.refresh(hide),
    );
    onEvents([AttachmentEvents.onCreated, AttachmentEvents.onUpdated], (item) => this.count(this.attachments, item));
    onEvents(CommentEvents.onUpdated, (item) => this.count(this.comments, item));
    onEvents([AttachmentEvents.onDeleted, CommentEvents.onDeleted], (ids) => this.discount(ids));
    onEvents(PermissionEvents.onUpdated, () => this.showRights());
    onEvents(PlanEditorEvents.onStop, () => this.reads.drop());
  }

  /** The record of the pin is enough for the card to come at once; only the counts are read. */
  private show(task: TaskRecord): void {
    this.comments.clear();
    this.attachments.clear();
    Object.assign(this.tip.scope, { id: task.id, comments: '', attach: '' });
    this.fill(task);
    void this.readCounts(task);
  }

  private fill(task: Partial<Task> | TaskRecord): void {
    const { code, title, description, state } = task as Partial<Task>;
    Object.assign(this.tip.scope, {
      code: code ?? '',
      title: title || description || '',
      state: state ?? '',
      dates: getDates(task as Partial<Task>),
      dueState: TaskOverdue.getDueState(task as Partial<Task>),
    });
    this.showRights();
  }

  private showRights(): void {
    const isFree = !BindTaskMode.isBindMode();
    this.tip.scope.canOpenTask = isFree;
    this.tip.scope.canClone =
      isFree && Acl.hasAccessByEntity('task.create') && Acl.hasAccessByEntity('plan.editor.tasks');
  }

  private async readCounts({ ancestry, id }: TaskRecord): Promise<void> {
    const isNewest = this.reads.next();
    const path = PathUtils.getEntityPath({ ancestry, id, type: ObjectType.TASK });
    const read = (type: 'comment' | 'attachment') => DomainContextProvider.queryByType(type).getByParentPath(path);
    try {
      const [comments, attachments] = await Promise.all([read(ObjectType.COMMENT), read(ObjectType.ATTACHMENT)]);
      if (!isNewest()) return;
      for (const comment of comments) this.comments.add(comment.id);
      for (const attachment of attachments) this.attachments.add(attachment.id);
      this.showCounts();
    } catch (failure) {
      logFailure('the counts of a task could not be read', failure);
    }
  }

  private async refresh(hide: () => void): Promise<void> {
    const { id } = this.tip.scope;
    const task = await DomainContextProvider.queryByType(ObjectType.TASK)
      .getById(id)
      .catch((failure) => logFailure('the shown task could not be read', failure));
    if (!task || id !== this.tip.scope.id) return;
    if (task.state === TaskState.VERIFIED) hide();
    else this.fill(task);
  }

  private count(counted: Set<string>, { id, ancestry }: { id: string; ancestry?: string }): void {
    const taskId = PathUtils.getLastIdByType(ancestry, ObjectType.TASK);
    if (!taskId || taskId !== this.tip.scope.id) return;
    counted.add(id);
    this.showCounts();
  }

  private discount(ids: Readonly<Record<string, true>> | string): void {
    for (const id of typeof ids === 'string' ? [ids] : Object.keys(ids)) {
      this.comments.delete(id);
      this.attachments.delete(id);
    }
    if (this.tip.scope.comments !== '') this.showCounts();
  }

  private showCounts(): void {
    this.tip.scope.comments = this.comments.size;
    this.tip.scope.attach = this.attachments.size;
  }
}

export const TaskHoverTooltip = new TaskHoverTooltipClass();
