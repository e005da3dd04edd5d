import { expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { AppConfig } from '~/kernel/config/AppConfig';
import { endServerSession } from '~/kernel/ports/endServerSession';
import { logOut } from '~/kernel/ports/logOut';
import { notify } from '~/kernel/ports/notify';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { endSessionOfDeletedUser } from './endSessionOfDeletedUser';
import { OfflineUserCollection as users } from './OfflineUserCollection';

test('the address of a picture stays the same until the picture changes', async () => {
  let now = 0;
  vi.spyOn(Date, 'now').mockImplementation(() => now);
  const ask = (id: string) => (now++, new Promise((resolve) => users.getAvatarPath(id, resolve)));
  users.pushUser([{ id: 'u', avatar: 'a/b/' }, { id: 'plain' }]);
  const first = `${AppConfig.server.storageUrl}/a/b/100?1`;
  expect(await ask('u')).toBe(first);
  users.pushUser({ id: 'u', name: 'Renamed' });
  expect(await ask('u')).toBe(first);
  users.pushUser({ id: 'u', avatar: 'a/b/' });
  expect([await ask('u'), await ask('plain'), await ask('unknown')]).toEqual([first.replace('?1', '?3'), '', '']);
  vi.restoreAllMocks();
});

test.each([
  ['me', 1, undefined, ['ended', 'logout.userWasDeleted']],
  ['me', 1, { status: 401 }, ['ended', 'logout.userWasDeleted']],
  ['me', 1, { code: 1000 }, ['logout.error']],
  ['me', null, undefined, []],
  ['other', 1, undefined, []],
  ['me', 'deleted', undefined, ['ended', 'logout.userWasDeleted']],
  ['other', 'deleted', undefined, []],
])('a change of %s, archived at %s; the server fails with %j', async (id, archivedDate, failure, outcome) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const bus = new EventBus('deleted-user');
  const seen: string[] = [];
  endServerSession.fill(() => (failure ? Promise.reject(failure as unknown as Error) : Promise.resolve()));
  logOut.fill(() => seen.push('ended'));
  notify.fill((_variant, key) => seen.push(key));
  endSessionOfDeletedUser({ bus, itsMe: (each) => each === 'me', read: async () => ({ archivedDate }) });
  if (archivedDate === 'deleted') bus.trig(UserEntriesEvents.onUserDeleted, { [id]: true });
  else bus.trig(UserEntriesEvents.onUserUpdated, { id });
  await new Promise((resolve) => setTimeout(resolve));
  expect(seen).toEqual(outcome);
});
