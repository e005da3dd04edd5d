import { expect, test, vi } from 'vitest';
import type { PlainItem } from '../core/entity/PlainItem';
import { DownloadProgress } from './DownloadProgress';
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
