import { afterEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import type { FileCallback } from '~/kernel/device/files/FileBackend';
import { FileCodes } from '~/kernel/device/files/FileCodes';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { PurgeCacheClass } from './PurgeCache';

const STORED = {
  'kv-user': '{"val":{"id":"next"}}',
  'kv-subnet-domain': '{"val":"acme.com"}',
  subnet: '',
  'kv-former-user': '{"val":"ann"}',
  'kv-command-queue-storage': JSON.stringify({
    val: ['ann', 'boris'].map((owner) => ({ id: `of ${owner}`, data: { owner } })),
  }),
  'kv-us-load': '{"val":"secret of the former user"}',
};

/** Stands for local storage, whose items are its enumerable keys. */
function makeArea(): Storage {
  const methods = {
    getItem: (key: string) => area[key] as string,
    setItem: (key: string, text: string) => (area[key] = text),
    removeItem: (key: string) => delete area[key],
  };
  const area = Object.assign(Object.create(methods) as Storage, STORED);
  return area;
}

afterEach(() => vi.restoreAllMocks());

const kept = ['kv-user', 'kv-subnet-domain', 'kv-command-queue-storage'];
const all = Object.keys(STORED);

test.each([
  ['keeps what belongs to the device', false, FileCodes.OK, false, kept, false],
  ['keeps nothing when all is to go', false, FileCodes.OK, true, [], false],
  ['does without file storage', true, FileCodes.NOT_WORKING, false, kept, false],
  ['touches nothing when files could not be removed', true, FileCodes.SECURITY_ERR, false, all, true],
])('a purge %s', (_, error, code, clearAll, left, failed) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const run: unknown[] = [];
  const area = makeArea();
  const bus = new EventBus('purge-test');
  const files = {
    cleanStartFolders(callback?: FileCallback) {
      run.push('files');
      callback?.(error, code);
    },
  };
  bus.on(PurgeCacheEvents.onBeforePurge, () => {
    run.push('stop');
    throw new Error('a broken listener');
  });
  bus.on(PurgeCacheEvents.onPurged, (outcome) => void run.push(outcome));
  const cover = () => {
    run.push('covered');
    return () => void run.push('uncovered');
  };
  const purge = new PurgeCacheClass(files, area, bus, cover, { clearStorage: () => run.push('commands') });
  purge.dropAll((...told) => run.push(told), clearAll);
  const outcome = ['uncovered', { error: failed, code }, [failed, code]];
  expect(run).toEqual(['covered', 'stop', 'files', ...(failed ? [] : ['commands']), ...outcome]);
  expect(Object.keys(area)).toEqual(left);
  // Another user's comment still waits for him.
  if (left === kept) expect(area['kv-command-queue-storage']).toMatch(/^(?!.*of ann).*of boris/);
});
