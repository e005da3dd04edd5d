/*
 * Turns the finished gesture of the inherited band into a selection of figures, and tells the bus
 * whether the tool can be used. The gesture's two points reach `take`, which builds a clip, hands
 * it to the engine's selection and then has the selection drawn. The overrides for showing and
 * enabling run the base behaviour first, so that the state announced is the new one.
 */
import { EngineEvents } from '../engine/EngineEvents';
import { emptyBox, widenBox } from '../parts/Box';
import type { Point } from '../parts/FigureData';
import { BandToolClass } from './BandToolClass';

const TAP_REACH_PX = 4;

/** Selects figures by a tap, or by dragging a rectangle. */
export class SelectToolClass extends BandToolClass {
  protected readonly look = { fillStyle: 'rgba(0,0,0, 0.2)', strokeStyle: 'rgba(0,0,0,0.8)' };

  override onToolDeselect(): void {
    super.onToolDeselect();
    if (this.engine.config.useAutoClearSelection) this.engine.api.clearSelection();
  }

  override visible(isVisible?: boolean): boolean | undefined {
    const result = super.visible(isVisible);
    // A call without an argument just reads, and `announceState` itself makes such calls, so
    // announcing then would recurse without end.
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

  protected take(start: Point, end: Point): void {
    const { canvas, selection, drawing } = this.engine;
    const isSinglePoint = start.x === end.x && start.y === end.y;
    const band = emptyBox();
    for (const corner of this.processPoints([start, end])) widenBox(band, corner);
    const tap = canvas.getClip(end.x, end.y, TAP_REACH_PX);
    // The band is spread last, so after a drag it replaces the members it shares with the tap's
    // reach. A tap, with equal points, keeps the reach.
    selection.selectElementsByClip({ ...tap, ...(isSinglePoint ? {} : band), isSinglePoint });
    drawing.drawSelection();
  }

  private announceState(): void {
    // The host has neither shown nor hidden the tool yet.
    if (this.visible() === undefined) return;
    this.engine.bus.trig(EngineEvents.toolsSelect.stateChanged, this.visible()! && this.isEnable());
  }
}
