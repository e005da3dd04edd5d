import { notify } from '~/kernel/ports/notify';
import { debounce } from '~/kernel/values/debounce';
import { Acl } from '~/access/Acl';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import type { PartData } from '~/drawing-core/parts/FigureData';
import { ANNOTATION_CONST } from '~/entities/annotation/ANNOTATION_CONST';
import { TaskConst } from '~/entities/task/TaskConst';
import type { TaskRecord } from '~/viewer/tasks/TaskFigureData';
import { EditorState } from '../EditorState';

interface Figure extends PartData {
  type?: string;
  task?: TaskRecord;
  isOwn?: boolean;
}

/** Many figures may be refused together. */
const tellSoon = debounce(() => notify('error', 'viewer.error.noAccessToRemove'), 200);

function isAllowed({ type, task, isOwn, ancestry }: Figure): boolean {
  if (type === TaskConst.TYPE || type === TaskConst.S_TYPE) {
    return Acl.hasAccessByEntity('task.delete', task && { ...task, type: TaskConst.TYPE }, { isOwn });
  }
  if (type !== ANNOTATION_CONST.TYPE) return true;
  return Acl.hasAccessByPath('annotation.delete', ancestry ?? EditorState.getCurrentSheetPath(), { isOwn });
}

/** Checks the user's rights before a pin or an annotation leaves the sheet, and tells him of a refusal. */
export function canRemoveFigure(part: BasePartClass): boolean {
  const isRemovable = isAllowed(part.data());
  if (!isRemovable) tellSoon();
  return isRemovable;
}
