import { expect, test, vi } from 'vitest';
import type { PlainItem } from '../core/entity/PlainItem';
import { DownloadProgress, type ProgressRecord } from './DownloadProgress';
import { EntityLoader, FINAL_REFUSALS, type LoadedContext } from './EntityLoader';

const PAGE = Array.from({ length: 200 }, (_, index) => ({ id: `t${index}` }));
const ENDLESS = 50;

test.each([
  ['the server refuses', { status: 404 }, 1],
  [
    'a proxy refuses, which may only last until its server is back',
    { status: 404, data: '<html></html>' },
    FINAL_REFUSALS,
  ],
  ['a load balancer says so in plain words', { status: 404, data: '404 page not found' }, FINAL_REFUSALS],
  ['the server fails', { status: 503 }, ENDLESS],
])('the rest of a type for which %s is tried for as long as it may still come', async (_, failure, expected) => {
  const context = { name: 'task', apiEndpoint: '/task', hasPermission: () => true, isArchiveable: () => false };
  const get = vi.fn().mockRejectedValue(failure).mockResolvedValueOnce(PAGE);
  const target = { store: async (_type: string, ask: () => PromiseLike<PlainItem[]>) => ask() };
  const progress = new DownloadProgress({ read: () => null, save() {} });
  const loader = new EntityLoader(context as unknown as LoadedContext, { get }, progress, target as never);
  let tries = 0;
  for (; !loader.isLoaded() && tries < ENDLESS; tries++) await loader.loading().catch(() => {});
  expect(tries).toBe(expected);
});

test('what only a proxy has refused is asked for once more at the next start', async () => {
  const context = { name: 'task', apiEndpoint: '/task', hasPermission: () => true, isArchiveable: () => false };
  const get = vi.fn().mockRejectedValue({ status: 404, data: 'default backend' }).mockResolvedValueOnce(PAGE);
  const load = async (_type: string, ask: () => PromiseLike<PlainItem[]>) => ask();
  let stored: readonly ProgressRecord[] = [];
  const start = () => {
    const progress = new DownloadProgress({ read: () => stored, save: (records) => (stored = records) });
    const target = { store: load, renewRows: load } as never;
    return new EntityLoader(context as unknown as LoadedContext, { get }, progress, target);
  };
  const first = start();
  while (!first.isDone()) await first.loading().catch(() => {});
  get.mockClear();
  await start().loading();
  expect(get).toHaveBeenCalledOnce();
  get.mockResolvedValue([PAGE.at(-1), { id: 'last' }]);
  const next = start();
  expect([next.isLoaded(), next.isDone()]).toEqual([true, false]);
  await next.loading();
  expect([start().isDone(), stored[0]!.offset]).toEqual([true, 201]);
});
