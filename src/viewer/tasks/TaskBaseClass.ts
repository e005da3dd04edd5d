import type { Engine } from '~/drawing-core/engine/Engine';
import { BaseItemToolClass } from '~/drawing-core/tools/BaseItemToolClass';
import type { ToolClass } from '~/drawing-core/tools/BaseToolClass';
import type { ToolParams } from '~/drawing-core/tools/ToolParams';
import { TaskConst } from '~/entities/task/TaskConst';

/** A tool that places a pin, from the press to the release. */
export class TaskBaseClass extends BaseItemToolClass {
  static pushTool({ tools }: Engine, Tool: ToolClass, params: ToolParams): void {
    tools.create(Tool, { mode: 'edit', zoomWindow: { cross: true }, type: TaskConst.TYPE, ...params });
  }

  override onMouseStart(): void {
    super.onMouseStart();
    this.engine.editor.startDraw();
    this.points = [];
  }

  override onMouseEnd(): void {
    this.engine.editor.stopDraw();
    super.onMouseEnd();
  }
}
