import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import type { BasePartClass } from '../parts/BasePartClass';
import type { Box } from '../parts/Box';

/**
 * The figures in the order in which they are drawn: first those of the sheet, which are painted once, then those that
 * were added to it.
 */
export class ElementsCtrl {
  /** Always the same array, changed in place: other code keeps references to it. */
  protected readonly elements: BasePartClass[] = [];
  private byId = new Map<string, BasePartClass>();
  private sheetLength = 0;
  private position = 0;
  private isReindexAsked = false;
  private canRemove: (part: BasePartClass) => unknown = () => true;
  private isRemoveChecked = false;
  /** A host may ask the user before he removes what he has selected. */
  confirmRemoval?: (parts: readonly BasePartClass[]) => Promise<boolean>;
  private hoverable: readonly BasePartClass[] | undefined;
  private hoverableOfSheet: readonly BasePartClass[] | undefined;
  /** The box of the sheet's own figures, measured when it is first needed. */
  private sheetBox: Box | undefined;

  constructor(protected readonly engine: Engine) {}

  stop(): void {
    this.position = 0;
  }

  /** Replaces all figures by those of a sheet. Nothing is drawn. */
  setElements(parts: readonly BasePartClass[]): readonly BasePartClass[] {
    this.drop();
    for (const part of parts) {
      this.elements.push(part);
      part.enterInto(this.byId);
    }
    this.sheetLength = parts.length;
    // Now, because the first touch must not wait for a search through the whole sheet.
    this.hoverableOfSheet = parts.filter((part) => part.hover);
    return this.elements;
  }

  /** Replaces the sheet's own figures only. */
  replaceSheet(parts: readonly BasePartClass[]): void {
    const added = this.elements.slice(this.sheetLength);
    this.setElements(parts);
    for (const part of added) {
      this.elements.push(part);
      part.enterInto(this.byId);
    }
  }

  drop(): void {
    this.engine.drawing.stopDrawing();
    this.engine.drawing.force();
    this.elements.length = this.sheetLength = 0;
    // A new map, because dropped figures may still add themselves to the old one when they get an id.
    this.byId = new Map();
    this.hoverable = this.hoverableOfSheet = this.sheetBox = undefined;
  }

  /** Adds figures, and paints only them when it can. */
  add(added: BasePartClass | readonly BasePartClass[]): void {
    const { drawing, gesture, canvas, history, bus, profile } = this.engine;
    const parts = [added].flat();
    const fresh = parts.filter((part) => {
      const known = this.byId.get(part.getId());
      known?.propIndex(part.propIndex());
      if (!known) this.byId.set(part.getId(), part);
      return !known;
    });
    if (!fresh.length) return;

    let isInOrder = true;
    for (const part of fresh) {
      if (profile.sheetPath) part.data().ancestry ||= profile.sheetPath();
      isInOrder = this.place(part) && isInOrder;
    }
    this.hoverable = undefined;
    history.createElementsPoints(
      history.codes.ADD_NEW,
      fresh.map((part) => part.data()),
    );
    if (!isInOrder) drawing.draw();
    // A running drawing, or the one after the gesture, paints them anyway.
    else if (!gesture.isWorking() && !drawing.isDrawing() && !drawing.silentMode()) {
      canvas.drawBgToBuffer();
      for (const part of fresh) drawing.guard(part, () => part.predraw());
      canvas.drawBufferToBg();
      drawing.drawSelection();
    }
    bus.trig(EngineEvents.elements.addedNewElement, parts);
  }

  /** Removes the figures that may be removed, and silently skips the others. */
  remove(given: BasePartClass | readonly BasePartClass[]): void {
    const { history, bus, selection, drawing } = this.engine;
    const removed = [given].flat().filter((part) => {
      const isHere = this.byId.get(part.getId()) === part;
      return isHere && part.canEdit() && !(this.isRemoveChecked && this.canRemove(part) === false);
    });
    if (!removed.length) return;

    this.takeOut(new Set(removed));
    for (const part of removed) this.byId.delete(part.getId());
    history.createElementsPoints(
      history.codes.REMOVE,
      removed.map((part) => part.data()),
      true,
    );
    drawing.draw();
    bus.trig(EngineEvents.elements.removedElements, removed);
    removed.length = 0;
    selection.check();
    this.measureModel();
  }

  /** Leaves what was hidden since it was selected: its layer was switched off, or a colleague has verified the task. */
  async removeSelected(): Promise<void> {
    const find = () => this.engine.selection.getSelected().filter((part) => part.canDraw() && part.canEdit());
    if (this.confirmRemoval && !(await this.confirmRemoval(find()))) return;
    this.remove(find());
  }

  /** `canRemove` returns false to keep a figure; it is asked while the check is on. */
  setCheckRemoveCb(canRemove: (part: BasePartClass) => unknown): void {
    this.canRemove = canRemove;
  }

  enableCheckRemove(): void {
    this.isRemoveChecked = true;
  }

  disableCheckRemove(): void {
    this.isRemoveChecked = false;
  }

  getElements(): readonly BasePartClass[] {
    return this.elements;
  }

  getElementsLen(): number {
    return this.elements.length;
  }

  getElementById(id: string): BasePartClass | undefined {
    return this.byId.get(id);
  }

  /** The number of the sheet's own figures, which come first in the list. */
  getSheetLength(): number {
    return this.sheetLength;
  }

  isAdded(part: BasePartClass): boolean {
    return this.elements.includes(part, this.sheetLength);
  }

  getSheetElements(): readonly BasePartClass[] {
    return this.elements.slice(0, this.sheetLength);
  }

  /** The figures that react to hover, cached: usually a few on a sheet of many. */
  getHoverable(): readonly BasePartClass[] {
    this.hoverableOfSheet ??= this.getSheetElements().filter((part) => part.hover);
    this.hoverable ??= this.hoverableOfSheet.concat(this.elements.slice(this.sheetLength).filter((part) => part.hover));
    return this.hoverable;
  }

  /** The index of the first figure that is not fixed, for hosts that go through the others. */
  getDynamicStart(): number {
    return this.position;
  }

  /** Puts figures that were hit, given in drawing order, into the order in which they count. */
  sortHits(parts: readonly BasePartClass[]): readonly BasePartClass[] {
    return this.engine.profile.isTopmostFirst ? parts.toReversed() : parts;
  }

  /** Asks the next full drawing to put the added figures into the order of their indexes. */
  reindex(): void {
    this.isReindexAsked = true;
  }

  /** Gets or sets the index at which the added figures begin, for hosts. */
  reindexPosition(position = this.position): number {
    this.position = position;
    return position;
  }

  reindexElements(): void {
    if (!this.isReindexAsked) return;
    this.isReindexAsked = false;
    const from = Math.max(this.position, this.sheetLength);
    const added = this.elements.slice(from);
    const indexed = added.filter((part) => part.propIndex() >= 0);
    if (new Set(indexed.map((part) => part.propIndex())).size < indexed.length) {
      this.engine.log('elements-ctrl').error("equal indexes in elements, can't run reindex method");
      return;
    }
    indexed.sort((a, b) => a.propIndex() - b.propIndex());
    const others = added.filter((part) => part.propIndex() < 0);
    this.elements.splice(from, added.length, ...indexed, ...others);
    this.hoverable = undefined;
  }

  /** Moves figures on top of the others, in reversed order. The caller must request a drawing. */
  moveElementsToFront(ids: readonly string[]): void {
    const wanted = new Set(ids.flatMap((id) => this.byId.get(id) ?? []));
    const moved = wanted.size > 1 ? this.elements.filter((part) => wanted.has(part)) : [...wanted];
    this.takeOut(wanted);
    for (const part of moved.reverse()) this.elements.push(part);
  }

  /** Puts an added figure into the list. Returns false if a drawing has to put the picture in order. */
  protected place(part: BasePartClass): boolean {
    this.elements.push(part);
    return true;
  }

  /** Makes an added figure one of the sheet's. Only the tiles under it are painted again. */
  protected placeInSheet(part: BasePartClass, index: number): void {
    this.elements.splice(index, 0, part);
    this.sheetLength++;
    this.sheetBox = this.hoverableOfSheet = undefined;
    part.dropDrawn();
  }

  /** Removes figures from the list. Those of the sheet, which are many, are searched only if one of them is meant. */
  private takeOut(parts: ReadonlySet<BasePartClass>): void {
    const added = this.elements.splice(this.sheetLength);
    const kept = added.filter((part) => !parts.has(part));
    if (added.length - kept.length < parts.size) this.takeOutOfSheet(parts);
    for (const part of kept) this.elements.push(part);
    this.hoverable = undefined;
  }

  /** The tiles under the figures are invalidated. Expects that the list holds no added figures. */
  private takeOutOfSheet(parts: ReadonlySet<BasePartClass>): void {
    let kept = 0;
    for (const part of this.elements) {
      if (parts.has(part)) part.dropDrawn();
      else this.elements[kept++] = part;
    }
    this.elements.length = this.sheetLength = kept;
    this.sheetBox = this.hoverableOfSheet = undefined;
  }

  private measureModel(): void {
    const { canvas } = this.engine;
    canvas.dropModelBbox();
    if (!this.sheetBox) {
      for (const part of this.getSheetElements()) canvas.processModelBbox(part.getExtent());
      this.sheetBox = { ...canvas.getModelBox() };
    } else canvas.processModelBbox(this.sheetBox);
    for (const part of this.elements.slice(this.sheetLength)) canvas.processModelBbox(part.getExtent());
  }
}
