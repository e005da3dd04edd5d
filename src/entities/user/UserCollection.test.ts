import { afterEach, beforeEach, expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OrganizationEvents } from '~/vocabulary/events/entities/OrganizationEvents';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { User } from './User';
import { defaultUserSettings } from './UserSettings';
import { UserCollectionClass } from './UserCollection';

const onServer = [
  { id: 'ann', name: 'Ann', organizationId: 'o1', organization: 'Old' },
  { id: 'ben', name: 'Ben', organizationId: 'o2', organization: 'Other', settings: { tfaType: 'google' } },
  { id: 'old', name: 'Olaf', archivedDate: 5 },
];
const users = () => EntityMapper.toDomainEntities(User, onServer);

let bus: EventBus;
let collection: UserCollectionClass;
let answer: (found: User[]) => void;
let raised: unknown[];
/** The ids in each request. */
let asked: unknown[];

/** Lets the answers of the query arrive, which waits a moment for further ids. */
const settle = () => new Promise((resolve) => setTimeout(resolve, 150));

beforeEach(() => {
  bus = new EventBus('test');
  asked = [];
  const query = {
    getAll: () => new Promise<User[]>((resolve) => (answer = resolve)),
    async getByIds(ids?: readonly string[] | null) {
      asked.push(ids);
      return users().filter(({ id }) => ids?.includes(id));
    },
  };
  collection = new UserCollectionClass(bus, () => query, {
    isLoggedIn: () => false,
    getCurrentUser: () => ({ id: 'ann', organizationId: 'o1' }),
  });
  collection.install();
  raised = [];
  bus.on(UserEntriesEvents.onUserUpdated, (payload) => void raised.push(payload));
});
afterEach(() => collection.cleanUsers());

test('knows everybody after the login, and nobody after the logout, however late the answer', async () => {
  bus.trig(CalverinEvents.onLogin, {}).trig(CalverinEvents.onLogin, {});
  await expect.poll(() => answer).toBeDefined();
  answer(users());
  await settle();
  expect(collection.getUsers()).toHaveLength(3);
  expect(collection.getUnarchivedUsers().map(({ id }) => id)).toEqual(['ann', 'ben']);

  const reload = collection.updateByMap({ ann: true });
  bus.trig(CalverinEvents.onLogout);
  await reload;
  expect(collection.getUsers()).toEqual([]);
});

test('a long list of everybody that comes late undoes no change that was announced meanwhile', async () => {
  const loading = collection.whenLoaded();
  bus.trig(UserEntriesEvents.onUserUpdated, { id: 'ben', avatar: 'new' });
  bus.trig(UserEntriesEvents.onUserDeleted, { old: true });
  await settle();
  bus.trig(UserEntriesEvents.onUserUpdated, { id: 'ben', name: 'Benjamin' });
  answer(users().map((user) => Object.assign(user, { archivedDate: undefined })));
  await loading;
  expect(collection.getUsers()).toHaveLength(3);
  expect(collection.getUnarchivedUsers().map(({ name }) => name)).toEqual(['Benjamin', 'Ann']);
});

test('a browser that was closed when its user got another position catches up', async () => {
  const loading = collection.whenLoaded();
  answer(users().map((user) => Object.assign(user, { position: 'Inspector' })));
  await loading;
  expect(raised).toEqual([{ id: 'ann', name: 'Ann', position: 'Inspector', organization: 'Old' }]);
});

test('follows changes: settings one by one, a restored user comes back, an unknown one is read', async () => {
  collection.addUsers(users().slice(1));
  bus.trig(UserEntriesEvents.onUserUpdated, { id: 'ben', name: 'Benjamin', settings: { pushNotify: false } });
  bus.trig(UserEntriesEvents.onUserUpdated, { id: 'old', restoredDate: 6 });
  bus.trig(UserEntriesEvents.onUserUpdated, { id: 'ann', name: 'not whole' });
  await settle();
  expect(collection.getUserById('ben')).toMatchObject({
    name: 'Benjamin',
    settings: { ...defaultUserSettings, tfaType: 'google', pushNotify: false },
  });
  expect(collection.getUnarchivedUsers().map(({ name }) => name)).toEqual(['Benjamin', 'Olaf', 'Ann']);
});

test('people who are imported or archived together are one request, and none after a logout', async () => {
  bus.trig(UserEntriesEvents.onUserUpdated, { id: 'ann' }).trig(UserEntriesEvents.onUserUpdated, { id: 'ben' });
  bus.trig(UserEntriesEvents.onUserDeleted, { old: true });
  await settle();
  bus.trig(UserEntriesEvents.onUserUpdated, { id: 'late' }).trig(CalverinEvents.onLogout);
  await settle();
  expect([asked, collection.getUsers()]).toEqual([[['ann', 'ben', 'old']], []]);
});

test.each([
  ['of my organisation', { id: 'o1', name: 'New' }, 'New', [{ id: 'ann', organization: 'New' }]],
  ['of another organisation', { id: 'o2', name: 'New' }, 'Old', [{}]],
  ['that is no name', { id: 'o1', phone: '1' }, 'Old', []],
  ['that the older collection announces by id', { o1: true } as const, 'Old', []],
  ['without a payload', undefined, 'Old', []],
])('a change %s', (_, change, organization, events) => {
  collection.addUsers(users());
  bus.trig(OrganizationEvents.onUpdated, change);
  expect(collection.getUserById('ann')!.organization).toBe(organization);
  expect(raised).toEqual(events);
});
