import type { ColorValue } from '~/drawing-core/engine/colorToStr';
import { colorToStr } from '~/drawing-core/engine/colorToStr';
import type { DrawParams } from '~/drawing-core/parts/DrawOptions';
import type { PathFigureData } from '~/drawing-core/parts/FigureData';
import { FigureClass } from '~/drawing-core/parts/FigureClass';
import type { PartParams } from '~/drawing-core/parts/PartClass';
import type { ObjectRecord } from '~/drawing-core/sheet/SheetManifest';

declare module '~/drawing-core/engine/EngineConfig' {
  interface StartOptions {
    /** Fills the object under the pointer. */
    groupEditColor?: ColorValue;
  }
}

export interface CafmObjectRecord extends ObjectRecord {
  /** The id in the host's own data. Several figures can share it. */
  objId?: string;
  group?: unknown;
  /** "x|y": where the object's label is centred. */
  labelPosition?: string;
}

/** A room, an area or a device of the building. */
export class CafmObjectClass extends FigureClass {
  static readonly G_NAME = 'objects';
  /** The type of the objects that lie over the others, and over the marks that users fill. */
  static readonly SUB_TYPE = 'Selectable Object';

  override initBase(figure: PathFigureData, params: PartParams): void {
    super.initBase(figure, { ...params, drawSelection: true, layerGroup: CafmObjectClass.G_NAME });
  }

  customObjectType(): string {
    return this.getRecord().type ?? '';
  }

  customGroup(): unknown {
    return this.getRecord().group;
  }

  objectId(): string {
    return this.getRecord().objId || this.getId();
  }

  override onHover(): void {
    const { groupEditColor } = this.engine.config;
    this.draw({ isHover: true, fillStyle: groupEditColor ? colorToStr(groupEditColor) : undefined, lineJoin: 'round' });
  }

  /** Objects get a look of their own while they are themed, so they are never stroked together. */
  override getLineLook(): DrawParams | undefined {
    return undefined;
  }

  protected getRecord(): CafmObjectRecord {
    return this.figure as CafmObjectRecord;
  }
}
