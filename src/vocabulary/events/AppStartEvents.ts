import { busEvent, eventTable } from '../eventTable';

/** The phases of the start, in order. */
export const AppStartEvents = eventTable('app-start', {
  onDomReady: busEvent(),
  onStartBegin: busEvent(),
  onStartEnd: busEvent(),
});
