import { Broadcast } from '~/kernel/base/Broadcast';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { tryAction } from '~/server/rest/failures/tryAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Changes } from '~/data/core/CRUDRepository';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { CurrentUser } from '~/server/session/CurrentUser';
import { Task } from '~/entities/task/Task';
import type { TaskFigureData } from '~/viewer/tasks/TaskFigureData';
import { EditorViewEvents } from '~/vocabulary/events/plans/EditorViewEvents';
import { TaskState } from '~/vocabulary/TaskState';
import { TaskStateColors } from '~/vocabulary/TaskStateColors';
import { ObjectType } from '~/vocabulary/ObjectType';
import { OpenEditTask } from '../../tasks/dialog/OpenEditTask';
import type { SheetPins } from './SheetPins';

/** Creates the task of a pin that the user has placed. If the server refuses it, the pin goes. */
export async function storePin(pins: SheetPins, { task, points }: TaskFigureData): Promise<void> {
  const { x, y } = points[0]!;
  // The record comes from the tool: its points are pixels, and that of a clone has the source's state, dates and act.
  const record = Object.assign(task!, {
    ancestry: pins.path,
    projectsPath: PathUtils.getProjectsPath(pins.path),
    points: [{ x, y }],
    state: TaskState.OPENED,
    color: TaskStateColors.opened,
    owner: CurrentUser.getUserId(),
    createdDate: Date.now(),
    completeDate: undefined,
    actDate: undefined,
    actNumber: undefined,
    isReopened: false,
  });
  pins.keepShown(record.id);
  Broadcast.trig(EditorViewEvents.beforeSetViewToTask, record.id);
  const controller = DomainContextProvider.controllerByType(ObjectType.TASK);
  // Only the fields of a task: the record also has some of the tool's own.
  const { type: _type, ...fields } = EntityMapper.toPlainObject(EntityMapper.toDomainEntity(Task, record));
  const created = { ...(fields as Changes<Task>), id: record.id };
  const isStored = await tryAction(async () => {
    await controller.createTask(created);
    // A task that was begun by hand has nothing but its place yet.
    if (!record.title && !record.isClone) OpenEditTask(record.id);
  }, 'editor.error.createError');
  if (!isStored) pins.remove([record.id]);
}
