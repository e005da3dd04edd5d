import type { Engine } from '~/drawing-core/engine/Engine';
import { EngineEvents } from '~/drawing-core/engine/EngineEvents';
import { ElementsCtrl } from '~/drawing-core/elements/ElementsCtrl';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { ANNOTATION_CONST } from '~/entities/annotation/ANNOTATION_CONST';
import { isSelectableObject } from '../objects/isSelectableObject';
import { CafmEvents } from './CafmEvents';

/** Marks that users fill. They lie under the selectable objects, which would otherwise be hidden. */
const FILLED = ['anno-box', 'anno-polygon'];
/** The other marks, from the lowest to the topmost. */
const LINES = [
  'anno-image',
  'anno-text',
  'text-group',
  'anno-cloud',
  'anno-arrow',
  'anno-circle',
  'anno-cross',
  'anno-line',
  'anno-pen',
];

const nameOf = (part: BasePartClass) => part.data().name ?? '';

/** Puts marks among the figures by their kind, whatever the order in which they are added. */
export class CafmElementsCtrl extends ElementsCtrl {
  private objectsStart = 0;

  constructor(engine: Engine) {
    super(engine);
    engine.bus.on(EngineEvents.elements.addedNewElement, ([first]) => {
      if (first?.propLayerName() === ANNOTATION_CONST.TYPE) engine.bus.trig(CafmEvents.mark.added, first);
    });
  }

  override setElements(parts: readonly BasePartClass[]): readonly BasePartClass[] {
    const start = parts.findIndex(isSelectableObject);
    this.objectsStart = start < 0 ? parts.length : start;
    return super.setElements(parts);
  }

  /** The index of the first selectable object, or the number of the drawing's figures if there is none. */
  objectIndex(): number {
    return this.objectsStart;
  }

  getElementsByLayerName(name: string): BasePartClass[] {
    return this.elements.filter((part) => part.propLayerNameFull() === name);
  }

  override getDynamicStart(): number {
    return this.objectsStart;
  }

  /** Always asks for a drawing: hosts that add many marks one by one get them all in the same. */
  protected override place(part: BasePartClass): boolean {
    const name = nameOf(part);
    if (FILLED.includes(name)) this.placeInSheet(part, this.objectsStart);
    else this.elements.splice(this.findPlace(LINES.indexOf(name)), 0, part);
    return false;
  }

  /** Over the marks of the same and of lower kinds. Figures of another kind lie on top of all. */
  private findPlace(rank: number): number {
    let index = this.elements.length;
    if (rank < 0) return index;
    const first = Math.max(this.reindexPosition(), this.getSheetLength());
    while (index > first && !this.isAtMost(rank, this.elements[index - 1]!)) index--;
    return index;
  }

  private isAtMost(rank: number, part: BasePartClass): boolean {
    const other = LINES.indexOf(nameOf(part));
    return other >= 0 && other <= rank;
  }
}
