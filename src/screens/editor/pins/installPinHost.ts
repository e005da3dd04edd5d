import { confirmAction } from '~/kernel/ports/confirmAction';
import { notify } from '~/kernel/ports/notify';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Engine } from '~/drawing-core/engine/Engine';
import { HostEvents } from '~/drawing-core/engine/HostEvents';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { TaskConst } from '~/entities/task/TaskConst';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { PlanHostEvents } from '~/viewer/PlanHostEvents';
import type { TaskFigureData, TaskRecord } from '~/viewer/tasks/TaskFigureData';
import type { TaskHost } from '~/viewer/tasks/TaskHost';
import { TL_CONST } from '~/viewer/tasks/TL_CONST';
import { ObjectType } from '~/vocabulary/ObjectType';
import { BindTaskMode } from '../BindTaskMode';
import { canRemoveFigure } from './canRemoveFigure';
import type { SheetPins } from './SheetPins';
import { storePin } from './storePin';
import { TaskHoverTooltip } from './TaskHoverTooltip';

interface Source {
  getTaskData(taskId: string): TaskRecord | null;
  getSheetPins(): SheetPins | undefined;
}

const WARNINGS: Readonly<Record<string, string>> = {
  [TL_CONST.BIM_OBJECT]: 'viewer.selectBeforeWarn.bim',
  [TL_CONST.CLONE_TASK]: 'viewer.selectBeforeWarn.taskClone',
};

const getTaskFigures = (parts: readonly BasePartClass[]) =>
  parts.map((part) => part.data() as TaskFigureData).filter(({ type }) => type === TaskConst.TYPE);

/**
 * The button stands beside "Deselect". Nobody expects an issue to go with its pin, and marks cannot be brought back.
 */
async function confirmRemoval(parts: readonly BasePartClass[]): Promise<boolean> {
  const isOneMark = parts.length < 2 && !getTaskFigures(parts).length;
  return isOneMark || confirmAction('editor.removeConfirm');
}

async function archiveTasks(pins: SheetPins, removed: readonly TaskFigureData[]): Promise<void> {
  const controller = DomainContextProvider.controllerByType(ObjectType.TASK);
  if (!(await controller.archiveTasks(removed.map(({ id }) => id!)))) pins.restore(removed);
}

/** Answers what the engine's task tools ask, and stores what the user does with pins. */
export function installPinHost(engine: Engine, source: Source): void {
  const { api, elements, operations } = engine;
  /** The tasks that the user is placing. Undo adds copies of their records, which are no new tasks. */
  const placed = new WeakSet<TaskRecord>();

  const host: TaskHost = {
    getTaskData: (taskId) => source.getTaskData(taskId),
    showCloneWarning: () => notify('warning', 'editor.cloneFromDeleted'),
    showBindError: () => notify('error', 'editor.bindTaskDeleted'),
  };
  operations.register({ ...host });
  api.setCheckRemoveCb(canRemoveFigure);
  api.enableCheckRemove();
  elements.confirmRemoval = confirmRemoval;
  TaskHoverTooltip.install(engine);

  api.on(HostEvents.toolNotSelected, (name) => {
    if (WARNINGS[name]) notify('warning', WARNINGS[name]);
  });

  api.on(PlanHostEvents.taskPrompt, (request) => {
    api.trig(request.catchEv);
    const { data } = request;
    // These tasks have a title, which may be empty.
    if (BindTaskMode.isBindMode()) return request.apply(true, { title: data.title ?? '' });
    placed.add(data);
    if (data.isClone) return request.apply(true, { title: data.title ?? '' });
    const popup = PageInstanceStorage.requirePage('task-create-popup');
    const pins = source.getSheetPins();
    const isShown = popup.showCreateTaskPopup((isChosen, values) => {
      // A new version of the plan has replaced the sheet under the popup.
      if (isChosen && source.getSheetPins() !== pins) notify('error', 'editor.error.createError');
      request.apply(isChosen, values);
    });
    if (!isShown) request.apply(false);
  });

  api.on(HostEvents.addedNewElement, (parts) => {
    const pins = source.getSheetPins();
    const drawn = getTaskFigures(parts).filter(({ task }) => task && placed.delete(task));
    if (pins) for (const figure of drawn) void storePin(pins, figure);
  });

  api.on(HostEvents.removedElement, (parts) => {
    const pins = source.getSheetPins();
    const removed = getTaskFigures(parts);
    if (pins && !pins.isOwnChange && removed.length) void archiveTasks(pins, removed);
  });
}
