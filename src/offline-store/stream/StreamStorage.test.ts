import { deleteDB } from 'idb';
import { expect, test, vi } from 'vitest';
import { DeviceBridge } from '~/kernel/device/DeviceBridge';
import { FileApi } from '~/kernel/device/files/FileApi';
import { appCore } from '~/kernel/start/app';
import { LocalPhone } from '../../../local/phone/LocalPhone';
import { queueWorld } from '../storage/queueWorld';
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

test('unsent commands outlive a restart without their token, and only those of the user are sent', async () => {
  const database = `stream-${crypto.randomUUID()}`;
  globalThis.phoneBridge = new LocalPhone({ database });
  DeviceBridge.install();
  FileApi.install();
  appCore.install();
  const storage = openStreamStorage(() => {});
  const items = [makeItem('1', 'former'), makeItem('2', 'user')];
  for (const item of items) storage.updateItems(items, item);
  await vi.waitFor(() => expect(localStorage.getItem('kv-qu-v2|stream')).toContain('"2"'));
  expect(JSON.stringify(localStorage)).not.toContain('secret');

  queueWorld.names.clear();
  const { world, posts, go } = fakeWorld();
  go('online');
  new StreamClass(world).install();
  await vi.waitFor(() => expect(posts.map(({ data }) => data.id)).toEqual(['2']));
  posts[0]!.resolve({});
  await vi.waitFor(() => expect(localStorage.getItem('kv-qu-v2|stream')).toContain('"2":2'));
  globalThis.phoneBridge = undefined;
  localStorage.clear();
  await deleteDB(database);
});
