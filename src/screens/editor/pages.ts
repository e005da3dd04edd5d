import { currentSheetPath } from '~/kernel/ports/currentSheetPath';
import { CacheCommands } from '~/offline-store/storage/CacheCommands';
import type { PageList } from '~/page-framework/pages/PageList';
import { EditorHelper } from './EditorHelper';
import { EditorPageClass } from './EditorPageClass';
import { EditorState } from './EditorState';
import { EditorStory } from './EditorStory';
import { LayersPopupClass } from './popups/LayersPopupClass';
import { PlanOptionsPopupClass } from './popups/PlanOptionsPopupClass';
import { SubplansPopupClass } from './popups/SubplansPopupClass';
import { UnitScalePopupClass } from './popups/UnitScalePopupClass';
import { Viewer } from './Viewer';

export const pages: PageList = {
  makers: {
    editor: () => new EditorPageClass(),
    'unit-scale': () => new UnitScalePopupClass(),
    layers: () => new LayersPopupClass(),
    'plan-options': () => new PlanOptionsPopupClass(),
    subplans: () => new SubplansPopupClass(),
  },
  services: [
    CacheCommands,
    EditorHelper,
    EditorStory,
    Viewer,
    { install: () => void currentSheetPath.fill(EditorState.getCurrentSheetPath) },
  ],
};

declare module '~/page-framework/pages/PageClasses' {
  interface PageClasses {
    editor: EditorPageClass;
    'unit-scale': UnitScalePopupClass;
    layers: LayersPopupClass;
    'plan-options': PlanOptionsPopupClass;
    subplans: SubplansPopupClass;
  }
}
