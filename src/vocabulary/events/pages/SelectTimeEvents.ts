import { busEvent, eventTable } from '../../eventTable';

export const SelectTimeEvents = eventTable('page-select-time', {
  onApply: busEvent<[date: Date | undefined]>(),
  onChanged: busEvent<[date: Date]>(),
});
