import type { ContextParts } from '~/data/core/ContextDescription';
import type { Sheet } from './Sheet';
import type { SheetOptions } from './SheetOptions';

/** Sheets are made and removed by the server alone; what can change is their name and how they are shown. */
export class SheetController {
  private readonly service;

  constructor({ service }: Pick<ContextParts<Sheet, unknown, unknown>, 'service'>) {
    this.service = service;
  }

  updateSheetName(id: string, name: string): Promise<Sheet> {
    return this.service.update({ id, name });
  }

  /** Replaces the options, so pass all of them. */
  updateOptions(id: string, options: SheetOptions): Promise<Sheet> {
    return this.service.update({ id, options });
  }
}
