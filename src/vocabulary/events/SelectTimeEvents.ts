import { eventTable } from '../eventTable';

/** The time picker. Both carry the calendar's date. */
export const SelectTimeEvents = eventTable('page-select-time', ['onApply', 'onChanged']);
