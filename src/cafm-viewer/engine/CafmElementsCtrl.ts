import type { Engine } from '~/drawing-core/engine/Engine';
import { EngineEvents } from '~/drawing-core/engine/EngineEvents';
import { ElementsCtrl } from '~/drawing-core/elements/ElementsCtrl';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { ANNOTATION_CONST } from '~/entities/annotation/ANNOTATION_CONST';
import { CafmObjectClass } from '../objects/CafmObjectClass';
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
const isSelectable = (part: BasePartClass) =>
  part instanceof CafmObjectClass && part.customObjectType() === CafmObjectClass.SUB_TYPE;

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
    const start = parts.findIndex(isSelectable);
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

  protected override place(part: BasePartClass): boolean {
    const name = nameOf(part);
    if (FILLED.includes(name)) {
      this.placeInSheet(part, this.objectsStart);
      return false;
    }
    const rank = LINES.indexOf(name);
    if (rank < 0) return super.place(part);
    const first = Math.max(this.reindexPosition(), this.getSheetLength());
    let index = this.elements.length;
    while (index > first && !this.isAtMost(rank, this.elements[index - 1]!)) index--;
    this.elements.splice(index, 0, part);
    return index === this.elements.length - 1;
  }

  private isAtMost(rank: number, part: BasePartClass): boolean {
    const other = LINES.indexOf(nameOf(part));
    return other >= 0 && other <= rank;
  }
}
