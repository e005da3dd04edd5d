import { expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { AppConfig } from '~/kernel/config/AppConfig';
import { endServerSession } from '~/kernel/ports/endServerSession';
import { endSession } from '~/kernel/ports/endSession';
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

const { onUserUpdated, onUserDeleted } = UserEntriesEvents;
const ENDED = ['ended', 'logout.userWasDeleted'];

test.each([
  [onUserUpdated, 'me', { archivedDate: 1 }, undefined, ENDED],
  [onUserUpdated, 'me', { archivedDate: 1 }, { status: 401 }, ENDED],
  [onUserUpdated, 'me', { archivedDate: 1 }, { code: 1000 }, ['logout.error']],
  [onUserUpdated, 'me', { archivedDate: null }, undefined, []],
  [onUserUpdated, 'other', { archivedDate: 1 }, undefined, []],
  [onUserDeleted, 'me', { archivedDate: 1 }, undefined, ENDED],
  [onUserDeleted, 'me', undefined, undefined, ENDED],
  // He has been restored since.
  [onUserDeleted, 'me', { archivedDate: null }, undefined, []],
  [onUserDeleted, 'other', undefined, undefined, []],
])('%s of %s, whom the server gives as %j; it fails with %j', async (event, id, user, failure, outcome) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const bus = new EventBus('deleted-user');
  const seen: string[] = [];
  endServerSession.fill(() => (failure ? Promise.reject(failure as unknown as Error) : Promise.resolve()));
  logOut.fill(() => seen.push('ended'));
  notify.fill((_variant, key) => seen.push(key));
  endSessionOfDeletedUser({ bus, itsMe: (each) => each === 'me', read: async () => user });
  if (event === onUserDeleted) bus.trig(onUserDeleted, { [id]: true });
  else bus.trig(onUserUpdated, { id });
  await new Promise((resolve) => setTimeout(resolve));
  expect(seen).toEqual(outcome);
});

test.each([
  ['has already ended his session', undefined, false, ['logout.userWasDeleted']],
  ['refuses his requests', { status: 403 }, true, ['ended, unsent work stays', 'logout.userWasDeleted']],
  ['cannot be reached', { code: 1000 }, true, []],
  ['answers when the next user has logged in', undefined, 'another', []],
])('a user whose deletion is announced while the server %s', async (_, failure, isStillLoggedIn, outcome) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const bus = new EventBus('refused-user');
  const seen: string[] = [];
  let isLoggedIn = true;
  endSession.fill(() => seen.push('ended, unsent work stays'));
  notify.fill((_variant, key) => seen.push(key));
  const read = async () => {
    isLoggedIn = isStillLoggedIn === true;
    if (isStillLoggedIn !== 'another') throw failure;
    return undefined;
  };
  const isAnotherLoggedIn = () => isStillLoggedIn === 'another';
  endSessionOfDeletedUser({ bus, isLoggedIn: isAnotherLoggedIn, itsMe: () => isLoggedIn, read });
  bus.trig(onUserDeleted, { me: true });
  await new Promise((resolve) => setTimeout(resolve));
  expect(seen).toEqual(outcome);
});
