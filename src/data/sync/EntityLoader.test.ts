import { expect, test, vi } from 'vitest';
import type { PlainItem } from '../core/entity/PlainItem';
import { DownloadProgress } from './DownloadProgress';
import { EntityLoader, type LoadedContext } from './EntityLoader';

const PAGE = Array.from({ length: 200 }, (_, index) => ({ id: `t${index}` }));

test.each([
  ['the server refuses the rest', { status: 404 }, true],
  ['a proxy answers while the server is being replaced', { status: 404, data: '<html>Not found</html>' }, false],
  ['the server fails', { status: 503 }, false],
])('after its first page a type is complete only if the server says so: %s', async (_, failure, isComplete) => {
  const context = { name: 'task', apiEndpoint: '/task', hasPermission: () => true, isArchiveable: () => false };
  const get = vi.fn().mockResolvedValueOnce(PAGE).mockRejectedValueOnce(failure);
  const target = { store: async (_type: string, ask: () => PromiseLike<PlainItem[]>) => ask() };
  const progress = new DownloadProgress({ read: () => null, save() {} });
  const loader = new EntityLoader(context as unknown as LoadedContext, { get }, progress, target as never);
  const outcome = await loader.loading().then(
    () => 'done',
    () => 'failed',
  );
  expect([outcome, loader.isLoaded()]).toEqual([isComplete ? 'done' : 'failed', isComplete]);
});
