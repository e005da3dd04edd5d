import { busEvent, eventTable } from '../../eventTable';

export const SelectDateEvents = eventTable('page-select-date', {
  onApply: busEvent<[date: Date | undefined]>(),
  onChanged: busEvent<[date: Date]>(),
});
