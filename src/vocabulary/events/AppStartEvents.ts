import { eventTable } from '../eventTable';

/** The phases of the start, in order; no payload. */
export const AppStartEvents = eventTable('app-start', ['onDomReady', 'onStartBegin', 'onStartEnd']);
