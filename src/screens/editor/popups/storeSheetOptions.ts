import { Broadcast } from '~/kernel/base/Broadcast';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Sheet } from '~/entities/sheet/Sheet';
import type { SheetOptions } from '~/entities/sheet/SheetOptions';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Lengths on the sheet follow at once. If the options are refused, it gets the former ones back. */
export async function storeSheetOptions(sheet: Sheet, options: SheetOptions): Promise<void> {
  const former = sheet.options;
  const show = (shown?: SheetOptions) => {
    sheet.options = shown;
    Broadcast.trig(PlanEditorEvents.onSettingsChanged);
    return sheet.options;
  };
  const shown = show(options);
  try {
    await DomainContextProvider.controllerByType(ObjectType.SHEET).updateOptions(sheet.id, options);
  } catch (failure) {
    // Unless somebody has changed them since.
    if (sheet.options === shown) show(former);
    throw failure;
  }
}
