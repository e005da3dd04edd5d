import { expect, expectTypeOf, test } from 'vitest';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { SheetEvents } from '~/vocabulary/events/entities/SheetEvents';
import type { AnyEvent } from '~/vocabulary/eventTable';
import { type IdMap, isItemChanges } from '~/vocabulary/payloads';
import { EventBus } from './EventBus';

const { onProjectUpdated, beforeRemove } = ProjectEntriesEvents;

test('listeners get the types that are really delivered', () => {
  const heard: unknown[] = [];
  new EventBus('test')
    .on(ProjectTaskEvents.onUpdated, ({ dueDate }, serverEventId) => {
      expectTypeOf(dueDate).toEqualTypeOf<number | null | undefined>();
      expectTypeOf(serverEventId).toEqualTypeOf<string | null>();
      heard.push(dueDate, serverEventId);
    })
    .on([RouteEvents.changed, beforeRemove, CalverinEvents.onLogout], '.test', (payload) => {
      expectTypeOf(payload).toEqualTypeOf<string | Readonly<IdMap> | undefined>();
      heard.push(payload);
    })
    .on(SheetEvents.onUpdated, (update) => heard.push(isItemChanges(update) && update.name?.trim()))
    .trig(ProjectTaskEvents.onUpdated, { id: 't1', dueDate: 5 })
    .trig(CalverinEvents.onLogout)
    .trig(SheetEvents.onUpdated, { id: 's1', name: 'Roof' })
    .trig(SheetEvents.onUpdated, { id: 2, name: 1 });
  expect(heard).toEqual([5, null, undefined, 'Roof', false]);
});

/** Never called. The type check fails when one of these mistakes compiles. */
export function mistakes(bus: EventBus, anyEvent: AnyEvent): void {
  // @ts-expect-error A misspelt field is read.
  bus.on(onProjectUpdated, (changes) => changes?.nmae);
  // @ts-expect-error A misspelt field is raised.
  bus.trig(onProjectUpdated, { id: 'p1', nmae: 'Mall' });
  // @ts-expect-error A field has the wrong type.
  bus.aTrig(onProjectUpdated, { id: 'p1', name: 7 });
  // @ts-expect-error The entity computes this field: no event carries it.
  bus.on(onProjectUpdated, (changes) => changes?.parentId);
  // @ts-expect-error The event may come without a payload.
  bus.one(onProjectUpdated, ({ id }) => id);
  // @ts-expect-error The older collection raises ids.
  bus.on(SheetEvents.onUpdated, (update) => update?.name?.trim());
  // @ts-expect-error The payload is missing.
  bus.trig(beforeRemove);
  // @ts-expect-error The event has no payload.
  bus.trig(CalverinEvents.onLogout, 'now');
  // @ts-expect-error The listener claims another type.
  bus.on(beforeRemove, (ids: readonly string[]) => ids);
  // @ts-expect-error The payload fits only one of the two events.
  bus.trig(Math.random() ? RouteEvents.changed : beforeRemove, '/login');
  // @ts-expect-error An event with an unknown payload cannot be raised.
  bus.trig(anyEvent);
  // @ts-expect-error A text is not an event.
  bus.on('route#changed', () => {});
  // @ts-expect-error A text is neither an event nor a namespace.
  bus.off('route#changed');
}
