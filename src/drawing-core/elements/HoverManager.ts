import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import type { BasePartClass } from '../parts/BasePartClass';

const REACH_PX = 3;

/** Which figures are under the pointer. */
export class HoverManager {
  private hovered: readonly BasePartClass[] = [];

  constructor(private readonly engine: Engine) {}

  stop(): void {
    this.dropHovers();
  }

  /** Finds the figures under the pointer again. Returns true if they have changed. */
  hover(): boolean {
    const { canvas, mouse, elements } = this.engine;
    const clip = canvas.getClip(mouse.x, mouse.y, REACH_PX);
    return this.replace(elements.sortHits(elements.getHoverable().filter((part) => part.inHoverArea(clip))));
  }

  hoverElements(ids: string | readonly string[]): void {
    const parts = [ids].flat().map((id) => this.engine.elements.getElementById(id));
    this.replace(parts.filter((part) => part !== undefined).filter((part) => part.canDraw()));
  }

  endHovers(): void {
    this.replace([]);
  }

  /** Like `endHovers`, but raises no event. */
  dropHovers(): void {
    this.hovered = [];
  }

  getHovered(): readonly BasePartClass[] {
    return this.hovered;
  }

  private replace(parts: readonly BasePartClass[]): boolean {
    const { hovered } = this;
    const isSame = parts.length === hovered.length && parts.every((part, index) => part === hovered[index]);
    if (isSame) return false;
    this.hovered = parts;
    this.engine.bus.trig(EngineEvents.hover.hovered, parts);
    return true;
  }
}
