import { FigureWithHoverClass } from '~/drawing-core/parts/FigureWithHoverClass';
import type { ObjectRecord } from '~/drawing-core/sheet/SheetManifest';

/** An object of a sample sheet. Doors can be tapped, and have a tip. */
export class SampleObjectClass extends FigureWithHoverClass {
  override init(...given: Parameters<FigureWithHoverClass['init']>): void {
    super.init(...given);
    this.hasSelection = this.partType() === 'Door';
  }

  override partType(): string | undefined {
    return (this.figure as ObjectRecord).type;
  }
}
