import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { localStore } from '~/kernel/storage/localStore';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { BrowserCommands } from './BrowserCommands';
import { CommandQueue } from './CommandQueue';
import { CommandQueueWriteStrategy } from './CommandQueueWriteStrategy';
import { LsQueueRepository } from './LsQueueRepository';
import { OtherTabs } from './OtherTabs';

const KEY = 'other-tabs-test';
const REQUEST_MS = 20;

const received: string[] = [];
const open: CommandQueue[] = [];

beforeEach(() => {
  received.length = 0;
  // The browser tells only other windows of a change.
  const save = vi.spyOn(Storage.prototype, 'setItem');
  const tellAll = () => dispatchEvent(new StorageEvent('storage', { key: `kv-${KEY}`, storageArea: localStorage }));
  const timer = setInterval(() => {
    if (save.mock.calls.splice(0).length) tellAll();
  });
  onTestFinished(() => clearInterval(timer));
});
afterEach(() => {
  for (const queue of open.splice(0)) queue.stop();
  vi.restoreAllMocks();
  localStore.remove(KEY);
});

function openTab(user: string) {
  const bus = new EventBus(KEY);
  const announced: string[] = [];
  bus.on(CommandQueueEvents.sent, (id) => void announced.push(id));
  const commands = new BrowserCommands(localStore, KEY);
  const isOn = () => true;
  const queue = new CommandQueue(new LsQueueRepository(commands, () => user), bus, isOn, isOn);
  open.push(queue);
  queue.install(new OtherTabs(commands, () => user));
  const createItem = ({ id }: { id: string }) => {
    received.push(`${id} by ${user}`);
    const answer = new Promise<void>((resolve) => setTimeout(resolve, REQUEST_MS));
    return { then: answer.then.bind(answer), cancel() {} };
  };
  const writes = new CommandQueueWriteStrategy({ createItem } as never, 'comment', queue, { log: () => {} });
  return { bus, queue, announced, write: (id: string) => writes.create({ id, ancestry: '/task' }) };
}

test('of two tabs one sends at a time, and also what a closed one has left', async () => {
  const [first, second] = [openTab('ann'), openTab('ann')];
  for (const id of ['a', 'b']) await first.write(id);
  await second.write('c');
  await Promise.all([first.queue.start(), second.queue.start()]);
  await expect.poll(() => second.queue.size()).toBe(0);
  expect(received).toEqual(['a by ann', 'b by ann', 'c by ann']);
  await expect.poll(() => second.announced.sort()).toEqual(['a', 'b', 'c']);

  first.queue.stop();
  await first.write('d');
  await expect.poll(() => second.queue.size()).toBe(0);
  expect(received.slice(3)).toEqual(['d by ann']);
});

test('a comment waits for its author, whoever uses the browser meanwhile', async () => {
  await openTab('ann').write('a');
  const { bus, queue, write } = openTab('boris');
  await write('b');
  expect([...(await queue.getUnsentCreations()).keys()]).toEqual(['b']);
  await queue.start();
  await expect.poll(() => queue.size()).toBe(0);
  bus.trig(PurgeCacheEvents.onBeforePurge);
  const again = openTab('ann');
  await again.queue.start();
  await expect.poll(() => again.queue.size()).toBe(0);
  expect(received).toEqual(['b by boris', 'a by ann']);
});

test('a comment that two tabs have written over each other is brought back', () => {
  const commands = new BrowserCommands(localStore, KEY);
  const heard: string[][] = [];
  commands.onChange(() => heard.push(commands.read('ann').map(({ id }) => id)));
  const make = (id: string) => ({
    id,
    createdDate: 1,
    entityId: id,
    context: 'comment',
    action: 'create',
    data: { id },
  });
  const toText = (...ids: string[]) => JSON.stringify({ val: ids.map(make) });
  const tell = (oldValue: string, newValue: string) =>
    dispatchEvent(new StorageEvent('storage', { key: `kv-${KEY}`, storageArea: localStorage, oldValue, newValue }));
  // This tab has sent "a" and "b", and had not seen "d" yet.
  commands.save('ann', [make('c') as never]);
  tell(toText('a', 'b', 'c'), toText('a', 'b', 'c', 'd'));
  tell(toText('a', 'b', 'c', 'd'), toText('b', 'c', 'd'));
  expect(heard).toEqual([
    ['c', 'd'],
    ['c', 'd'],
  ]);
});

test('a tab that falls asleep during its turn does not keep the others from sending', async () => {
  const make = () => new OtherTabs({ onChange() {} }, () => 'ann', navigator.locks, 50);
  const [asleep, awake] = [make(), make()];
  const take = (tab: OtherTabs) => new Promise<void>((resolve) => void tab.take(resolve));
  await take(asleep);
  await take(awake);
  await expect.poll(() => asleep.take(() => {})).toBe(false);
  for (const tab of [asleep, awake]) tab.pass();
});
