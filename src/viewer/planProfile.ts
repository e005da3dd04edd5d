import { shapeParts } from '~/drawing-core/annotations/shapeParts';
import { coreComponents } from '~/drawing-core/engine/coreComponents';
import type { EngineProfile } from '~/drawing-core/engine/EngineProfile';
import { usualSheetRules } from '~/drawing-core/sheet/SheetRules';
import { currentSheetPath } from '~/kernel/ports/currentSheetPath';
import { FenpointFileCache } from '~/kernel/downloads/FenpointFileCache';
import { coreParts } from '~/drawing-core/parts/coreParts';
import { FenpointAnnotationTextClass } from './annotations/FenpointAnnotationTextClass';
import { FenpointAnnotationObjectClass } from './bim/FenpointAnnotationObjectClass';
import { measureParts } from './measuring/measureParts';
import { SimpleTaskChunkClass } from './tasks/SimpleTaskChunkClass';
import { TL_CONST } from './tasks/TL_CONST';
import { addPlanTools } from './tools/addPlanTools';

/** The engine that shows plans. */
export const planProfile: EngineProfile = {
  logPrefix: ':fp:#',
  components: { ...coreComponents },
  parts: {
    ...coreParts,
    ...shapeParts,
    'anno-text': FenpointAnnotationTextClass,
    ...measureParts,
    [TL_CONST.SIMPLE_TASK]: SimpleTaskChunkClass,
    defObject: FenpointAnnotationObjectClass,
  },
  addTools: addPlanTools,
  sheets: { ...usualSheetRules, cache: FenpointFileCache },
  sheetPath: currentSheetPath,
};
