import { ObjectType } from '~/vocabulary/ObjectType';
import type { EntityType } from './entityTypes.ts';
import type { Item } from './state/Item.ts';
import type { ItemStore } from './state/ItemStore.ts';

const listOf = (value: unknown) => (Array.isArray(value) ? (value as unknown[]) : []);

const countNumberplate = (items: ItemStore) => {
  const numbers = items.ofType(ObjectType.INSPECTION_REQUEST).map(({ numberplate }) => Number(numberplate) || 0);
  return String(Math.max(0, ...numbers) + 1);
};

export const inspectionRequestType: EntityType = {
  type: ObjectType.INSPECTION_REQUEST,
  path: '/inspection-schedule-requests',
  erases: true,
  complete: (request, before, items) => ({
    ...request,
    numberplate: before?.numberplate ?? countNumberplate(items),
    assignedTo: listOf(request.reviewers),
  }),
  /** A reviewer's calendar shows what he has to inspect. */
  afterwards({ calendarEventId, assignedTo }, changes, items) {
    const event = items.get(ObjectType.CALENDAR_EVENT, String(calendarEventId));
    if (event) changes.update(event, { ...event, assignedTo });
  },
};

export const calendarEventType: EntityType = {
  type: ObjectType.CALENDAR_EVENT,
  path: '/calendar-events',
  erases: true,
  // The reviewers come with the creation only. After that the event follows its request.
  complete: ({ reviewers, ...event }, before): Item =>
    ({ ...event, assignedTo: before ? event.assignedTo : listOf(reviewers) }) as Item,
};
