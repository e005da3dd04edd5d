import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import type { BasePartClass } from '../parts/BasePartClass';
import { PartAccess } from '../parts/PartAccess';
import type { Clip } from './Clip';

const NOTHING = '[]';

/** The selected figures, in the order of selection. */
export class SelectManager {
  private readonly selected = new Set<BasePartClass>();
  private announced = NOTHING;

  constructor(private readonly engine: Engine) {}

  stop(): void {
    this.unselect([...this.selected]);
    // Otherwise, selecting the same figure first after the next start would not be announced.
    this.announced = NOTHING;
  }

  clear(): void {
    this.replace([]);
  }

  selectAll(): readonly BasePartClass[] {
    const { elements } = this.engine;
    return this.replace(elements.sortHits(elements.getElements().filter((part) => part.canSelect())));
  }

  selectElements(ids: string | readonly string[]): readonly BasePartClass[] {
    const parts = [ids].flat().map((id) => this.engine.elements.getElementById(id));
    return this.replace(parts.filter((part) => part !== undefined));
  }

  /** Selects what lies in an area or under a point. With Shift, toggles those figures instead. */
  selectElementsByClip(clip: Clip): readonly BasePartClass[] {
    const { elements, keyboard, config } = this.engine;
    const hit = elements.sortHits(elements.getElements().filter((part) => part.inSelectionArea(clip)));
    if (keyboard.isShift) {
      const known = hit.filter((part) => this.selected.has(part));
      this.unselect(known);
      this.select(hit.filter((part) => !known.includes(part)));
      return this.announce();
    }
    return this.replace(config.useSelectLastElement && clip.isSinglePoint ? hit.slice(0, 1) : hit);
  }

  getSelected(): readonly BasePartClass[] {
    return [...this.selected];
  }

  getSelectedIds(): readonly string[] {
    return this.getSelected().map((part) => part.getId());
  }

  /** Deselects figures that are no longer on the sheet. */
  check(): void {
    const { elements } = this.engine;
    this.unselect(this.getSelected().filter((part) => elements.getElementById(part.getId()) !== part));
    this.announce();
  }

  private replace(parts: readonly BasePartClass[]): readonly BasePartClass[] {
    this.unselect([...this.selected]);
    this.select(parts);
    return this.announce();
  }

  private select(parts: readonly BasePartClass[]): void {
    for (const part of parts) {
      part.setAccess(PartAccess.ACCESS_SELECT, true);
      this.selected.add(part);
    }
  }

  private unselect(parts: readonly BasePartClass[]): void {
    for (const part of parts) {
      part.setAccess(PartAccess.ACCESS_SELECT, false);
      this.selected.delete(part);
    }
  }

  private announce(): readonly BasePartClass[] {
    const ids = JSON.stringify(this.getSelectedIds());
    if (ids !== this.announced) {
      this.announced = ids;
      this.engine.bus.trig(EngineEvents.selection.changed);
    }
    return this.getSelected();
  }
}
