import { ANNOTATION_CONST } from '~/entities/annotation/ANNOTATION_CONST';
import type { Engine } from '../engine/Engine';
import { BaseItemToolClass } from '../tools/BaseItemToolClass';
import type { ToolClass } from '../tools/BaseToolClass';
import type { DrawnFigure } from '../tools/DrawnFigure';
import type { ToolParams } from '../tools/ToolParams';

/** A tool that draws an annotation, from the press to the release. */
export class AnnoBaseClass extends BaseItemToolClass {
  /** Registers a tool with the defaults of annotation tools, which `params` may override. */
  static pushTool({ tools }: Engine, Tool: ToolClass, params: ToolParams): void {
    tools.create(Tool, {
      group: 'anno',
      type: ANNOTATION_CONST.TYPE,
      mode: 'edit',
      zoomWindow: true,
      isPrimary: true,
      extTools: ['size-tool', 'color-pick'],
      text: params.title,
      ...params,
    });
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

  override createFigureData(): DrawnFigure | undefined {
    return this.isTap() ? undefined : super.createFigureData();
  }

  /** A mere tap makes no shape. A hand that has gone further may come back, and so draws a small one. */
  protected isTap(): boolean {
    const [first, second, third] = this.points;
    if (!first || !second || third) return false;
    return !this.engine.mouse.isDrag || (first.x === second.x && first.y === second.y);
  }
}
