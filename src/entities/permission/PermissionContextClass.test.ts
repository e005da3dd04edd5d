/*
 * Follows permission events from the broker to the announcement of newly granted access. The
 * rights are loaded first and already contain what the events bring, so the announcement must not
 * depend on a comparison with them.
 */
import { expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { type ContextGround, StandardContext } from '~/data/core/StandardContext';
import { EventsBroker } from '~/data/sync/EventsBroker';
import { PermissionCollectionClass } from '~/access/PermissionCollection';
import { EventType } from '~/vocabulary/EventType';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { PermissionContextClass } from './PermissionContextClass';

test('what was granted while a phone was away is new to it, though the rights have been read since', async () => {
  const bus = new EventBus('granted');
  const path = '/a:PROJECT';
  const data = { id: 'p', path, policy: ['task:read', 'plan:update'] };
  const other = { id: 'o', path, policy: ['project:read'] };
  const everywhere = { id: 'e', path: '/', policy: ['user:permission:read'] };
  // Works with a made-up user who is logged in, and with a query that returns all three
  // permissions.
  const rights = new PermissionCollectionClass(bus, { getUserId: () => 'me', isLoggedIn: () => true }, async () => {});
  rights.install();
  rights.applyQuery({ getAll: async () => [data, other, everywhere] });
  bus.trig(CalverinEvents.onLogin, {});
  // Loading runs on after the login event returns; the events below must come only once it is
  // done.
  await expect.poll(() => rights.isLoaded).toBe(true);

  const granted: unknown[] = [];
  const { onAccessGrantedToContexts, onPersonalAccessGrantedToContexts } = PermissionEvents;
  bus.on([onPersonalAccessGrantedToContexts, onAccessGrantedToContexts], (types, place) => {
    granted.push([types, place]);
  });
  // The bus is enough here, as the events carry their data.
  const context = new StandardContext(PermissionContextClass, { bus } as ContextGround);
  const broker = new EventsBroker([context], bus);
  const missed = [
    { id: '1', eventType: EventType.UPDATE, context: 'permission', data: other },
    { id: '2', eventType: EventType.CREATE, context: 'permission', data: everywhere },
    { id: '3', eventType: EventType.CREATE, context: 'permission', data },
  ];
  // After a short loss of the connection they come twice, and must not start the download again.
  for (const event of [...missed, ...missed]) broker.announce(event);
  // The update brings no announcement. Of the two created permissions, the first gives "user" on
  // "/", and the second only "task", because its plan policy is for updating and not for reading.
  await expect
    .poll(() => granted)
    .toEqual([
      [['user'], '/'],
      [['task'], path],
    ]);
});
