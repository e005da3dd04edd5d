import { busEvent, eventTable } from '../../eventTable';

/** The layers of the open sheet, as switched by the user. */
export const PageLayersEvents = eventTable('page-layers', {
  showAll: busEvent(),
  hideAll: busEvent(),
  allLayersVisibled: busEvent<[areAllVisible: boolean]>(),
  layerVisibleChanged: busEvent<[change: { group: string; layer: string; state: boolean }]>(),
});
