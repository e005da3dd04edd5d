import type { ScheduleFilters } from '~/entities/inspection-request/ScheduleFilters';

/** The filters of the list. One that is not set has its value below. */
export type ListFilters = Required<Omit<ScheduleFilters, 'id'>>;

/** The filters whose values are ids that the user ticks. */
export type TickedFilter = 'status' | 'owner' | 'assignedTo';

export const INSPECTION_REQUEST_DEFAULT_FILTERS: ListFilters = {
  title: '',
  assignedTo: [],
  owner: [],
  status: [],
  createdDate: {},
  inspectionDate: {},
};
