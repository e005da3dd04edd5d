import type { Engine } from '~/drawing-core/engine/Engine';
import { BaseToolGroupClass } from '~/drawing-core/tools/BaseToolGroupClass';
import type { ToolClass } from '~/drawing-core/tools/BaseToolClass';
import type { ToolParams } from '~/drawing-core/tools/ToolParams';
import { TaskConst } from '~/entities/task/TaskConst';
import { PlanEvents } from '../PlanEvents';
import { PlanHostEvents } from '../PlanHostEvents';
import { BimObjectTaskToolClass } from './BimObjectTaskToolClass';
import { BindTaskToolClass } from './BindTaskToolClass';
import { CloneTaskToolClass } from './CloneTaskToolClass';
import { SimpleTaskClass } from './SimpleTaskClass';
import { TaskBaseClass } from './TaskBaseClass';
import { TL_CONST } from './TL_CONST';
import './taskToolIcons.css';

const { S_TYPE, STATES } = TaskConst;
const GROUP = 'tasks';

/** The layers of pins, and the group of the tools that place them. */
export function addTaskTools(engine: Engine): void {
  const { tools, layers, crossing, published } = engine;
  for (const state of [STATES.VERIFIED, STATES.COMPLETED, STATES.OPENED]) layers.addLayer(S_TYPE, state);
  // A finger that touches the pin's box means the pin.
  for (const detector of ['in-selection-box', 'in-near-point'])
    crossing.registerInDetectType(detector, S_TYPE, () => true);

  const { SIMPLE_TASK, CLONE_TASK, BIND_TASK, BIM_OBJECT } = TL_CONST;
  const push = (Tool: ToolClass, params: ToolParams) => TaskBaseClass.pushTool(engine, Tool, params);
  tools.create(BaseToolGroupClass, { name: GROUP, childDefaulTool: SIMPLE_TASK });
  push(SimpleTaskClass, { name: SIMPLE_TASK, group: GROUP, uiTestId: 'addRemarksBtn', title: 'task' });
  push(CloneTaskToolClass, {
    name: CLONE_TASK,
    partName: SIMPLE_TASK,
    group: GROUP,
    uiTestId: 'cloneTaskBtn',
    title: 'clone task',
  });
  push(BimObjectTaskToolClass, {
    name: BIM_OBJECT,
    partName: SIMPLE_TASK,
    group: GROUP,
    title: 'task on a BIM object',
  });
  push(BindTaskToolClass, { name: BIND_TASK, partName: SIMPLE_TASK, isPrimary: true, title: 'bind task' });
  published.register(PlanEvents.task.onPrompt, PlanHostEvents.taskPrompt);
}
