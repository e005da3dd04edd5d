import { DateUtils } from '~/kernel/dates/DateUtils';
import type { FILTER_TYPE } from '~/entities/inspection-request/FILTER_TYPE';
import type { Period } from '~/entities/inspection-request/ScheduleFilters';
import type { ListFilters } from '../list/ListFilters';
import { words } from '../words';

interface Named {
  id: string;
  name?: string;
}

/** The users and the statuses whose names the chips show. */
export interface ChipNames {
  users: readonly Named[];
  statuses: readonly Named[];
}

const COUNTED = {
  status: 'inspectionRequest.chips.statuses',
  owner: 'inspectionRequest.chips.owners',
  assignedTo: 'inspectionRequest.chips.assignedTo',
} as const;

const toText = ({ startTime, endTime }: Period) =>
  startTime && endTime ? `${DateUtils.getDateMonth(startTime)} - ${DateUtils.getDateMonth(endTime)}` : '';

/** "Anna Orlova", "3 statuses", "5 Mar - 9 Mar" */
export function getChipLabel(type: FILTER_TYPE, filters: ListFilters, { users, statuses }: ChipNames): string {
  if (type === 'title') return filters.title;
  if (type === 'createdDate' || type === 'inspectionDate') return toText(filters[type]);
  const ids = filters[type];
  const count = ids.length;
  if (count > 1) return `${count} ${words.text(COUNTED[type], { count, postProcess: 'interval' })}`;
  const named = type === 'status' ? statuses : users;
  return named.find(({ id }) => id === ids[0])?.name ?? '';
}
