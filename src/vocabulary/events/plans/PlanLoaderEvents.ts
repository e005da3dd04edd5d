import { busEvent, eventTable } from '../../eventTable';

/** The load of a plan into the editor. */
export const PlanLoaderEvents = eventTable('plan-loader', {
  onSheetLoadProgress: busEvent<[caption: string, percent: number]>(),
  onPlanLoaded: busEvent(),
  onSheetMetaLoaded: busEvent<[sheetId: string]>(),
  onSheetFiguresAdded: busEvent(),
  onSheetFinish: busEvent(),
  /** A text's key, or the failure of a request or of the engine. */
  onLoadError: busEvent<[failure: unknown]>(),
});
