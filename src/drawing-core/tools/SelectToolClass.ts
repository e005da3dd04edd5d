import { EngineEvents } from '../engine/EngineEvents';
import { emptyBox, widenBox } from '../parts/Box';
import type { Point } from '../parts/FigureData';
import { BaseItemToolClass } from './BaseItemToolClass';

const TAP_REACH_PX = 4;

/** Selects figures by a tap, or by dragging a rectangle. */
export class SelectToolClass extends BaseItemToolClass {
  override onMouseStart(): void {
    this.engine.editor.startDraw();
    this.points = [this.getPointer(), this.getPointer()];
  }

  override onMouseMove(): void {
    const { area, scale } = this.engine;
    const [start, end] = [this.points[0]!, this.getPointer()];
    const band = [start.x, start.y, end.x - start.x, end.y - start.y] as const;
    this.points = [start, end];
    const { ctx } = area.clear();
    ctx.fillStyle = 'rgba(0,0,0, 0.2)';
    ctx.strokeStyle = 'rgba(0,0,0,0.8)';
    ctx.lineWidth = scale.lineWidth;
    ctx.fillRect(...band);
    ctx.strokeRect(...band);
  }

  override onMouseEnd(): void {
    const { editor, canvas, selection, drawing } = this.engine;
    editor.stopDraw();
    // The last move may have come before the pointer reached this place.
    const [start, end] = [this.points[0]!, this.getPointer()] satisfies Point[];
    const isSinglePoint = start.x === end.x && start.y === end.y;
    const band = emptyBox();
    for (const corner of this.processPoints([start, end])) widenBox(band, corner);
    const tap = canvas.getClip(end.x, end.y, TAP_REACH_PX);
    selection.selectElementsByClip({ ...tap, ...(isSinglePoint ? {} : band), isSinglePoint });
    drawing.drawSelection();
  }

  override createFigureData(): undefined {
    return undefined;
  }

  override onToolDeselect(): void {
    super.onToolDeselect();
    if (this.engine.config.useAutoClearSelection) this.engine.api.clearSelection();
  }

  override visible(isVisible?: boolean): boolean | undefined {
    const result = super.visible(isVisible);
    if (isVisible !== undefined) this.announceState();
    return result;
  }

  override enable(): void {
    super.enable();
    this.announceState();
  }

  override disable(): void {
    super.disable();
    this.announceState();
  }

  private announceState(): void {
    // The host has neither shown nor hidden the tool yet.
    if (this.visible() === undefined) return;
    this.engine.bus.trig(EngineEvents.toolsSelect.stateChanged, this.visible()! && this.isEnable());
  }
}
