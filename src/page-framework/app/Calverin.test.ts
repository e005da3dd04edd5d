import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { AppConfig } from '~/kernel/config/AppConfig';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { ServerCodesEvents } from '~/vocabulary/events/ServerCodesEvents';
import { CalverinClass } from './Calverin';

const formerUser = new LsStorage<string>('calverin-test');

beforeEach(() => formerUser.clear());
afterEach(() => formerUser.clear());

function start(isRevisionCorrect = true, hasUnsentWork = false, ownerOfData?: string, writer?: string) {
  let owner = ownerOfData ?? null;
  let id: string | null = null;
  const purges: ((failed: boolean, code: number) => void)[] = [];
  const heard: string[] = [];
  const answers: (() => void)[][] = [];
  const bus = new EventBus('calverin');
  for (const [name, event] of Object.entries(CalverinEvents)) bus.on(event, () => void heard.push(`${name} ${id}`));
  const calverin = new CalverinClass({
    bus,
    formerUser,
    owner: ownerOfData ? { read: () => owner, save: async (next) => ((owner = next), true) } : undefined,
    user: { isLoggedIn: () => id !== null, getUserId: () => id, dropUser: () => void (id = null) },
    purge: { dropAll: (done) => void purges.push(done!), dropCollections: () => void heard.push('reloaded') },
    hasUnsentWork: () => hasUnsentWork,
    hasDrafts: (userId) => userId === writer,
    confirm: (_, onYes, onNo) => void answers.push([onYes, onNo]),
    revision: { isCorrect: () => isRevisionCorrect },
    pages: {
      findByAddress: (page) => (page === 'missing' ? undefined : ({ hasAccess: () => page !== 'view-list' } as never)),
    },
    route: {
      pushState: vi.fn(),
      getFieldValueByIndex: () => 'editor',
      getAllKeys: () => [],
    },
    remembered: { open: vi.fn() },
  });
  calverin.follow();
  const logIn = (user: string) => {
    id = user;
    bus.trig(NavigationEvents.onChanged, { prevId: null, nextId: 'login' });
  };
  const restart = (user: string) => {
    id = user;
    calverin.announceLogin(true);
  };
  return { calverin, bus, heard, purges, answers, logIn, restart, getOwner: () => owner };
}

test('answers that say together that the session is over end it once', () => {
  const { bus, heard, purges, logIn } = start();
  logIn('anna');
  for (const code of [106, 202, 106]) bus.trig(ServerCodesEvents.onCode, { code, url: '', response: '' });
  expect(purges).toHaveLength(1);
  purges[0]!(false, 0);
  expect(heard).toEqual(['onLogin anna', 'onLogout null']);
  // Another purge would end the session of whoever logs in meanwhile.
  bus.trig(ServerCodesEvents.onCode, { code: 106, url: '', response: '' });
  expect(purges).toHaveLength(1);
});

test.each([
  ['unsent work', true, undefined],
  ['what its user was writing', false, 'anna'],
])('a session that ends by itself leaves %s on the phone', (_, hasUnsentWork, writer) => {
  const { bus, heard, purges, logIn } = start(true, hasUnsentWork, undefined, writer);
  logIn('anna');
  for (const code of [106, 202]) bus.trig(ServerCodesEvents.onCode, { code, url: '', response: '' });
  expect([purges, heard]).toEqual([[], ['onLogin anna', 'onLogout null', 'reloaded']]);
  expect(formerUser.read()).toBe('anna');
});

test.each([
  ['the same user finds his unsent work', 'anna', 0, ['onLogin anna']],
  ['another user begins on a purged device', 'boris', 1, ['onLogin boris']],
])('after a session that ended without a purge %s', (_, next, count, expected) => {
  const { calverin, heard, purges, logIn } = start();
  logIn('anna');
  calverin.endSession();
  heard.length = 0;
  logIn(next);
  expect(purges).toHaveLength(count);
  expect(heard).toEqual(count ? [] : expected);
  purges[0]?.(false, 0);
  expect(heard).toEqual(expected);
});

test('the next user is asked before unsent work of the former one goes, and may leave it there', async () => {
  const { heard, purges, answers, logIn } = start(true, true, 'anna');
  logIn('boris');
  answers[0]![1]!();
  expect([purges.length, heard]).toEqual([0, ['onLogout null']]);
  logIn('anna');
  expect([answers.length, heard.at(-1)]).toEqual([1, 'onLogin anna']);

  const other = start(true, false, 'anna', 'anna');
  other.logIn('boris');
  expect(other.purges).toEqual([]);
  other.answers[0]![0]!();
  other.purges[0]!(false, 0);
  await vi.waitFor(() => expect(other.heard).toEqual(['onLogin boris']));
});

test('a phone whose user was forgotten without a logout is purged for the next one, who begins when it knows him', async () => {
  const { heard, purges, logIn, getOwner } = start(true, false, 'anna');
  logIn('boris');
  expect([purges.length, heard]).toEqual([1, []]);
  purges[0]!(false, 0);
  expect([getOwner(), heard]).toEqual(['boris', []]);
  await vi.waitFor(() => expect(heard).toEqual(['onLogin boris']));
});

test('a phone that was killed purges at its start only what had begun to go, not the data of whoever came last', () => {
  const killed = start(true, false, 'boris');
  // Local storage has gone back to the user before him.
  killed.restart('anna');
  expect([killed.purges.length, killed.heard]).toEqual([0, ['onLogout null']]);
  killed.logIn('boris');
  expect([killed.purges.length, killed.heard.at(-1)]).toEqual([0, 'onLogin boris']);

  start(true, false, 'anna').logIn('boris');
  const next = start(true, false, 'anna');
  next.restart('boris');
  expect([next.purges.length, next.heard]).toEqual([1, []]);
});

test('who has logged out stays so, though the phone was killed before local storage was written', () => {
  const { calverin, heard, purges, restart } = start(true, false, 'anna');
  restart('anna');
  calverin.logout();
  purges[0]!(false, 0);
  restart('anna');
  expect(heard).toEqual(['onLogin anna', 'onLogout null', 'onLogout null']);
});

test('nobody works on with data of another user that could not be removed', () => {
  const { calverin, heard, purges, logIn } = start();
  logIn('anna');
  calverin.endSession();
  logIn('boris');
  purges[0]!(true, 5);
  expect(heard).toEqual(['onLogin anna', 'onLogout null', 'onLogout null']);
  expect(formerUser.read()).toBe('anna');
});

test.each([
  ['editor', 'login', 'editor'],
  ['missing', 'login', 'dashboard-projects'],
  ['login', 'login', 'dashboard-projects'],
  ['project-no-data', 'login', 'project-no-data'],
  ['', 'login', 'dashboard-projects'],
])('"%s" opens %s without a user and %s with one', (page, without, withUser) => {
  const { calverin, logIn } = start();
  expect(calverin.resolvePage(page)).toBe(without);
  logIn('anna');
  expect(calverin.resolvePage(page)).toBe(withUser);
});

test.each([
  ['schedule', 'schedule'],
  ['view-list/id=1', 'dashboard-projects'],
])('if the first page of an organisation is "%s", a phone that has no views opens %s', (defaultPage, first) => {
  AppConfig.defaultPage = defaultPage;
  onTestFinished(() => {
    delete AppConfig.defaultPage;
  });
  const { calverin, logIn } = start();
  logIn('anna');
  expect(calverin.resolvePage('login')).toBe(first);
});

test('an app too old for its server opens nothing but the settings', () => {
  const { calverin, logIn } = start(false);
  expect(calverin.resolvePage('editor')).toBe('login');
  logIn('anna');
  expect((['editor', 'app-settings'] as const).map((page) => calverin.canOpenPage(page))).toEqual([false, true]);
});
