import type { Engine } from '~/drawing-core/engine/Engine';
import type { Sheet } from '~/entities/sheet/Sheet';
import type { BindTaskToolClass } from '~/viewer/tasks/BindTaskToolClass';
import { TL_CONST } from '~/viewer/tasks/TL_CONST';
import { BindTaskMode } from './BindTaskMode';
import { bindTaskToSheet } from './bindTaskToSheet';
import { TaskPins } from './pins/TaskPins';

/**
 * Lets the user place an existing task on the open sheet. If he declines the place, or it cannot be stored, the tool
 * stays armed for another try. Resolves to false if the task is gone, or the user has left meanwhile.
 */
export async function armBindTool(
  engine: Engine,
  taskId: string,
  sheet: Sheet,
  isWanted: () => boolean,
  onBound: () => void,
): Promise<boolean> {
  const isThere = await TaskPins.prepareBind(taskId);
  if (!isThere) engine.api.showBindError?.();
  // The sheet stays open between two visits, which may be for different tasks.
  const isPlacing = () => BindTaskMode.getBindTaskId() === taskId;
  if (!isThere || !isWanted() || !isPlacing()) return false;
  const tool = engine.tools.getTool(TL_CONST.BIND_TASK) as BindTaskToolClass;
  tool.setTaskId(taskId);
  tool.setOnBindEnd(async (point) => {
    const isBound = await bindTaskToSheet(taskId, sheet, point);
    if (!isWanted() || (BindTaskMode.isBindMode() && !isPlacing())) return;
    tool.cancelBind();
    if (!isBound || !isPlacing()) return;
    engine.api.selectTool('move');
    onBound();
  });
  engine.api.selectTool(TL_CONST.BIND_TASK);
  return true;
}
