import { coreComponents } from '~/drawing-core/engine/coreComponents';
import type { EngineProfile } from '~/drawing-core/engine/EngineProfile';
import { usualSheetRules } from '~/drawing-core/sheet/SheetRules';
import { FenpointFileCache } from '~/kernel/downloads/FenpointFileCache';
import { coreParts } from '~/drawing-core/parts/coreParts';

/** The engine that shows plans. */
export const planProfile: EngineProfile = {
  logPrefix: 'fp:',
  components: { ...coreComponents },
  parts: { ...coreParts },
  sheets: { ...usualSheetRules, cache: FenpointFileCache },
  sheetPath: () => '/',
};
