import { shapeParts } from '~/drawing-core/annotations/shapeParts';
import { coreComponents } from '~/drawing-core/engine/coreComponents';
import type { EngineProfile } from '~/drawing-core/engine/EngineProfile';
import { usualSheetRules } from '~/drawing-core/sheet/SheetRules';
import { FenpointFileCache } from '~/kernel/downloads/FenpointFileCache';
import { coreParts } from '~/drawing-core/parts/coreParts';
import { FenpointAnnotationTextClass } from './annotations/FenpointAnnotationTextClass';
import { measureParts } from './measuring/measureParts';
import { addPlanTools } from './tools/addPlanTools';

/** The engine that shows plans. */
export const planProfile: EngineProfile = {
  logPrefix: ':fp:#',
  components: { ...coreComponents },
  parts: { ...coreParts, ...shapeParts, 'anno-text': FenpointAnnotationTextClass, ...measureParts },
  addTools: addPlanTools,
  sheets: { ...usualSheetRules, cache: FenpointFileCache },
  sheetPath: () => '/',
};
