import { eventTable } from '../eventTable';

/**
 * The load of a plan into the editor. `onSheetLoadProgress`: a caption and a value from 0 to 100; `onSheetMetaLoaded`:
 * the sheet's id; `onLoadError`: the failure.
 */
export const PlanLoaderEvents = eventTable('plan-loader', [
  'onSheetLoadProgress',
  'onPlanLoaded',
  'onSheetMetaLoaded',
  'onSheetFiguresAdded',
  'onSheetFinish',
  'onLoadError',
]);
