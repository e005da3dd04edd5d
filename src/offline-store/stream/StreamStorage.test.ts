import { deleteDB } from 'idb';
import { expect, test, vi } from 'vitest';
import { DeviceBridge } from '~/kernel/device/DeviceBridge';
import { FileApi } from '~/kernel/device/files/FileApi';
import { appCore } from '~/kernel/start/app';
import { PhoneList } from '~/kernel/storage/PhoneList';
import { LocalPhone } from '../../../local/phone/LocalPhone';
import { fakeWorld } from './fakeWorld.testing';
import { StreamClass } from './Stream';
import type { StreamQueueItem } from './StreamQueueItem';
import { openStreamStorage } from './StreamStorage';

const makeItem = (id: string, userId: string): StreamQueueItem => ({
  id,
  entryId: 'task',
  data: { id, userId, type: 'user', data: {} },
  params: { headers: { 'x-auth-token': 'secret' } },
});

test('unsent commands outlive a restart without their token, also those of an earlier version, and only those of the user are sent', async () => {
  const database = `stream-${crypto.randomUUID()}`;
  globalThis.phoneBridge = new LocalPhone({ database });
  DeviceBridge.install();
  FileApi.install();
  appCore.install();
  const earlier = JSON.stringify({ val: { map: { 1: 1 }, portions: [makeItem('1', 'user')] } });
  localStorage.setItem('kv-qu-v2|stream', earlier);
  const stored = await new Promise<readonly StreamQueueItem[]>((resolve) => void openStreamStorage(resolve));
  expect(stored.map(({ id }) => id)).toEqual(['1']);
  expect(await openStreamStorage(() => {}).save([...stored, makeItem('2', 'former'), makeItem('3', 'user')])).toBe(
    true,
  );

  // A killed web view has brought back what was removed.
  localStorage.setItem('kv-qu-v2|stream', earlier.replaceAll('"1"', '"sent"'));
  const restarted = new PhoneList<StreamQueueItem>('stream', {
    read: () => Promise.reject(new Error('asked again')),
    remove() {},
  });
  expect(JSON.stringify(await restarted.read())).not.toContain('secret');
  const { world, posts, go } = fakeWorld();
  go('online');
  new StreamClass(world, (onStarted) => (void restarted.read().then(onStarted), restarted)).install();
  for (const id of ['1', '3']) {
    await vi.waitFor(() => expect(posts.at(-1)?.data.id).toBe(id));
    posts.at(-1)!.resolve({});
  }
  await vi.waitFor(async () => expect((await restarted.read()).map(({ id }) => id)).toEqual(['2']));
  globalThis.phoneBridge = undefined;
  localStorage.clear();
  await deleteDB(database);
});
