import { deleteDB } from 'idb';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { PhoneEntry } from '~/kernel/bridge/PhoneBridge';
import { fileAnswer } from '~/kernel/device/files/fileAnswer';
import { PersistedItems } from './PersistedItems';
import { QueueStorage } from './QueueStorage';
import { type QueuePhone, startQueues } from './startQueues.testing';
import type { StoreItem } from './StoreItem';

let phone: QueuePhone;
beforeEach(() => {
  phone = { database: `queue-test-${crypto.randomUUID()}`, items: new Map() };
  for (const level of ['error', 'warn', 'info', 'log'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});
afterEach(async () => {
  vi.restoreAllMocks();
  globalThis.phoneBridge = undefined;
  await deleteDB(phone.database);
});

/** Starts the app with one stored list, and waits until it has been read or the phone has stopped. */
async function restart(settings: Partial<QueuePhone> = {}) {
  const started = startQueues({ ...phone, ...settings });
  const storage = new QueueStorage('tasks', { max: 8, mapBuffMax: 3 }, started.world);
  const items = new PersistedItems<StoreItem>({ storage });
  const isCorrupted = await new Promise<boolean | undefined>((resolve) => {
    storage.startQu((list, flag) => {
      items.restore(list as StoreItem[]);
      resolve(flag);
    });
    void started.phone.faults.stopped.then(() => resolve(undefined));
  });
  return { ...started, storage, items, isCorrupted };
}

const tasks = (count: number): StoreItem[] => Array.from({ length: count }, (_, index) => ({ id: `${index}` }));

test('a list that cannot be read is reported, and is there again when it can be', async () => {
  const { storage } = await restart();
  await new Promise<unknown>((resolve) => storage.flushToStorage(tasks(20)).done(resolve));
  storage.updateItems(tasks(21), { id: 'new' });
  const unreadable = await restart({ faults: [{ operation: 'readText', path: 'objects', code: 4 }] });
  expect([unreadable.isCorrupted, unreadable.items.length]).toEqual([true, 1]);
  const readable = await restart();
  expect([readable.isCorrupted, readable.items.length]).toEqual([false, 21]);
});

test('a list that was stored anew is found by its former record, which a killed web view brings back', async () => {
  const { storage } = await restart();
  const flush = (count: number) =>
    new Promise<unknown>((resolve) => storage.flushToStorage(tasks(count)).done(resolve));
  await flush(20);
  const items = new Map(phone.items);
  await flush(21);
  await flush(2);
  phone = { ...phone, items };
  const { items: found, isCorrupted } = await restart();
  expect([found.length, isCorrupted]).toEqual([20, false]);
});

test('the next start removes the files of a list that a killed web view has forgotten, or whose session has ended', async () => {
  const { storage } = await restart();
  const items = new Map(phone.items);
  await new Promise<unknown>((resolve) => storage.flushToStorage(tasks(20)).done(resolve));
  storage.updateItems(tasks(24), tasks(4));
  await vi.waitFor(() => expect(phone.items.get('kv-qu-v2|tasks')).toContain('"portions":[]'));
  const countFiles = async () => {
    const { files, world } = startQueues(phone);
    new QueueStorage('tasks', { max: 8, mapBuffMax: 3, onCanStartQu: () => false }, world).startQu(() => {});
    await new Promise((resolve) => setTimeout(resolve, 300));
    const folders = ['objects', 'qu-chunks'].map((folder) =>
      fileAnswer<PhoneEntry[]>((done) => files.getFolderEntries(folder, done)),
    );
    return (await Promise.all(folders)).map(([, , entries]) => entries!.length);
  };
  expect(await countFiles()).toEqual([1, 1]);
  phone = { ...phone, items };
  expect(await countFiles()).toEqual([0, 0]);
});

test('a list that has grown since the moment to which a killed web view goes back does not pass for a damaged one', async () => {
  const { storage } = await restart();
  await new Promise<unknown>((resolve) => storage.flushToStorage(tasks(20)).done(resolve));
  storage.updateItems(tasks(21), { id: '20' });
  const items = new Map(phone.items);
  storage.updateItems(tasks(28), tasks(28).slice(20));
  await vi.waitFor(() => expect(phone.items.get('kv-qu-v2|tasks')).toContain('"portions":[]'));
  phone = { ...phone, items };
  const { items: found, isCorrupted } = await restart();
  expect([found.length, isCorrupted]).toEqual([28, false]);
});

test('changes are kept after a list was replaced while the files of the former one were being counted', async () => {
  const { storage } = await restart();
  storage.updateItems(tasks(4), tasks(4));
  await vi.waitFor(() => expect(phone.items.get('kv-qu-v2|tasks')).toContain('"portions":[]'));
  const { world } = startQueues(phone);
  const unread = new QueueStorage('tasks', { max: 8, mapBuffMax: 3 }, world);
  const count = world.chunks.count.bind(world.chunks);
  const replaced = new Promise<void>((resolve) => {
    world.chunks.count = async (file) => {
      world.chunks.count = count;
      const found = await count(file);
      unread.flushToStorage(tasks(1));
      setTimeout(resolve, 100);
      return found;
    };
  });
  unread.updateItems(tasks(5), tasks(5));
  await replaced;
  unread.updateItems(tasks(6), tasks(6));
  await vi.waitFor(() => expect(phone.items.get('kv-qu-v2|tasks')).toContain('"portions":[]'));
  expect((await restart()).items.length).toBe(6);
});

test('a list that is dropped while it is being read does not come back', async () => {
  const { storage } = await restart();
  await new Promise<unknown>((resolve) => storage.flushToStorage(tasks(20)).done(resolve));
  const { world } = startQueues(phone);
  const reading = new QueueStorage('tasks', { max: 8, mapBuffMax: 3 }, world);
  const count = world.chunks.count.bind(world.chunks);
  vi.spyOn(world.chunks, 'count').mockImplementationOnce((file) => {
    reading.dropStorage();
    return count(file);
  });
  expect(await new Promise((resolve) => reading.startQu(resolve))).toEqual([]);
});

test.each([
  [20, 'are joined with the list as it is when the app is idle'],
  [1000, 'stay: they are few for so long a list'],
])('in a list of %i, the changes in eleven files %s', async (length) => {
  const { storage } = await restart();
  await new Promise<unknown>((resolve) => storage.flushToStorage(tasks(length)).done(resolve));
  for (let file = 0; file < 11; file++) {
    storage.updateItems(tasks(length), tasks(4));
    await vi.waitFor(() => expect(phone.items.get('kv-qu-v2|tasks')).toContain('"portions":[]'));
  }
  const file = storage.storageFileName();
  const started = await restart();
  started.items.save([started.items.put({ id: 'new' })]);
  await new Promise((resolve) => setTimeout(resolve, 300));
  await expect.poll(() => started.storage.storageFileName() === file).toBe(length === 1000);
  expect((await restart()).items.length).toBe(length + 1);
});

test('the last command is stored only when the lists that contain it are', async () => {
  const { storage, world } = await restart();
  const flushed = new Promise<unknown>((resolve) => storage.flushToStorage(tasks(20)).done(resolve));
  world.detector.setUserCmdId('7');
  expect(world.detector.getUserCmdId()).toBeUndefined();
  await flushed;
  expect(world.detector.getUserCmdId()).toBe('7');
  world.detector.waitCmdUpdate('a branch');
  world.detector.setUserCmdId('8');
  expect((await restart()).world.detector.getUserCmdId()).toBe('7');
  world.detector.updateLastWaitedCmd('a branch');
  expect((await restart()).world.detector.getUserCmdId()).toBe('8');
});

test('a burst of server events is stored in files, not in local storage again with every event', async () => {
  const { world } = startQueues(phone);
  const storage = new QueueStorage('tasks', { max: 8, mapBuffMax: 3, isReplayed: true }, world);
  const all = tasks(300);
  const write = vi.spyOn(phone.items, 'set');
  for (const [index, task] of all.entries()) storage.updateItems(all.slice(0, index + 1), task);
  const written = write.mock.calls.filter(([key]) => key.includes('qu-v2')).map(([, text]) => text);
  expect(written.join('').length).toBeLessThan(JSON.stringify(all).length);

  world.detector.setUserCmdId('7');
  expect(world.detector.getUserCmdId()).toBeUndefined();
  await vi.waitFor(() => expect(world.detector.getUserCmdId()).toBe('7'));
  expect((await restart()).items.length).toBe(all.length);
});

/** Only an id that was removed and added again may change its place. Such ids begin with "t". */
function describe(items: PersistedItems<StoreItem>): string {
  const order = Array.from(items, ({ id }) => id).filter((id) => !id.startsWith('t'));
  return JSON.stringify([order, [...items].sort((a, b) => (a.id < b.id ? -1 : 1))]);
}

const MOMENTS = ['before', 'halfway', 'after'] as const;
const IN_FILES = 'phone/files';
const PHONES = 10;
/** A thousand stops take a quarter of a minute; set `VITE_ROUNDS=100` for them. */
const STOPS_PER_PHONE = Number(import.meta.env.VITE_ROUNDS ?? 15);

async function stopAgainAndAgain(seed: number): Promise<void> {
  const own: QueuePhone = { database: `${phone.database}-${seed}`, items: new Map() };
  let state = seed;
  const below = (limit: number) => (state = (state * 48_271) % 2_147_483_647) % limit;
  let made = 0;
  let allowed = [describe(new PersistedItems())];
  for (let stop = 0; stop < STOPS_PER_PHONE; stop++) {
    const stopAt = { nth: 1 + below(25), stop: MOMENTS[below(3)]!, path: below(2) ? IN_FILES : '' };
    const failure = { nth: 1 + below(15), code: 10, path: IN_FILES };
    const started = await restart({ ...own, faults: [stopAt, failure] });
    const { items, storage, isCorrupted } = started;
    const { faults } = started.phone;
    const found = [allowed, isCorrupted];
    const wanted = [expect.arrayContaining([describe(items)]), false];
    if (isCorrupted !== undefined) expect(found, `seed ${seed}, stop ${stop}`).toEqual(wanted);
    while (!faults.isStopped) {
      const before = describe(items);
      const id = below(3) ? `t${below(14)}` : `new ${++made}`;
      const choice = below(12);
      if (choice < 6) items.save([items.put({ id, name: `name ${below(1000)}`, [`field${below(3)}`]: below(9) })]);
      else if (choice < 10) items.remove([[...items][below(items.length || 1)]?.id ?? id]);
      else if (choice === 10 && !below(5)) storage.flushToStorage([...items]);
      else await new Promise((resolve) => setTimeout(resolve));
      allowed = faults.isStopped ? [before, describe(items)] : [describe(items)];
    }
    await faults.stopped;
  }
  await deleteDB(own.database);
}

test('stops at any write: no confirmed change is lost, and none comes back', async () => {
  const seed = (Date.now() % 1_000_000) + 1;
  await Promise.all(Array.from({ length: PHONES }, (_, index) => stopAgainAndAgain(seed + index)));
}, 300_000);
