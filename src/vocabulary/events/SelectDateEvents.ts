import { eventTable } from '../eventTable';

/** The date picker. Both carry the calendar's date. */
export const SelectDateEvents = eventTable('page-select-date', ['onApply', 'onChanged']);
