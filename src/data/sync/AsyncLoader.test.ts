import { expect, onTestFinished, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { ConfigProcessingEvents } from '~/vocabulary/events/ConfigProcessingEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { AsyncLoader } from './AsyncLoader';
import { DownloadProgress } from './DownloadProgress';
import type { LoadedContext, LoadTarget } from './EntityLoader';
import { LsStoredCollection } from './LsStoredCollection';

test('a load that a proxy refuses is tried again, but not for ever', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers().restoreAllMocks());
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const context = { name: 'task', withOffline: () => true, hasPermission: () => true, isArchiveable: () => false };
  const get = vi.fn().mockRejectedValue({ status: 404, data: '<html>Not found</html>' });
  const target = { store: async (_, ask) => ask() } as Partial<LoadTarget> as LoadTarget;
  const queue = new LsStoredCollection<never>(new LsStorage('refused-loads'));
  // Its loads must not wait for the other type, which the server may never deliver.
  const contexts = [context, { ...context, name: 'checkboard' }] as LoadedContext[];
  const loader = new AsyncLoader(contexts, { get }, target, {} as never, 'refused', {
    progress: new DownloadProgress({ read: () => [{ type: 'task', offset: 1, isLoaded: true }], save() {} }),
    queue,
    isReady: () => true,
    bus: new EventBus('refused'),
  });
  void loader.loadByIds('task', ['t']);
  await vi.advanceTimersByTimeAsync(120_000);
  expect(get).toHaveBeenCalledTimes(3);
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(queue.toArray()).toEqual([]);
});

test('a type that the organisation turns on while the app runs is downloaded at once', async () => {
  let isTurnedOn = false;
  const context = {
    name: 'board',
    withOffline: () => true,
    hasPermission: () => isTurnedOn,
    isArchiveable: () => false,
  };
  const bus = new EventBus('turned-on');
  const target = { store: async (_, ask) => ask() } as Partial<LoadTarget> as LoadTarget;
  const checker = { onSyncStart() {}, onSyncDone: vi.fn(), settle() {} };
  const loader = new AsyncLoader(
    [context as LoadedContext],
    { get: vi.fn().mockResolvedValue([]) },
    target,
    checker,
    'new',
    {
      progress: new DownloadProgress({ read: () => [], save() {} }),
      queue: new LsStoredCollection({ read: () => [], save() {} }),
      isReady: () => true,
      bus,
    },
  );
  bus.trig(OnlineCheckEvents.online);
  await expect.poll(() => checker.onSyncDone.mock.calls).toEqual([['new', true]]);
  isTurnedOn = true;
  bus.trig(ConfigProcessingEvents._onDone);
  await expect.poll(() => loader.isContextLoaded('board')).toBe(true);
});
