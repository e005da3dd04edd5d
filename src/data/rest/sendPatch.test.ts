import { expect, onTestFinished, test, vi } from 'vitest';
import { BaseApiService } from '~/server/rest/BaseApiService';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { PatchOperation } from '~/server/rest/createPatch';
import type { PlainItem } from '../core/entity/PlainItem';
import { ApiWriteStrategy } from './ApiWriteStrategy';
import { RecordingRestService } from './RecordingRestService.testing';
import { sendPatch } from './sendPatch';

const title: PatchOperation = { op: 'replace', path: '/title', value: 'new' };
const place = (path: string, value: string): PatchOperation => ({ op: 'add', path, value });
const chosen = [place('/ancestry', '/a:PROJECT/s:SHEET'), title];

test.each<[string, string, PatchOperation[] | string, () => unknown]>([
  ['is where it was', '/task', chosen, () => [{ id: 's', ancestry: '/a:PROJECT' }]],
  [
    'was moved',
    '/task',
    [place('/ancestry', '/b:PROJECT/s:SHEET'), place('/projectsPath', '/b:PROJECT'), title],
    () => [{ id: 's', ancestry: '/b:PROJECT' }],
  ],
  [
    'was moved, for what has no list of its projects',
    '/plan',
    [place('/ancestry', '/b:PROJECT/s:SHEET'), title],
    () => [{ id: 's', ancestry: '/b:PROJECT' }],
  ],
  ['was archived', '/task', 'commandQueue.placeArchived', () => [{ id: 's', ancestry: '/a:PROJECT', archivedDate: 1 }]],
  ['may not be read', '/task', chosen, () => Promise.reject({ status: 403, message: 'No' })],
  [
    'a load balancer does not let through',
    '/task',
    'page not found',
    () => Promise.reject({ status: 404, data: '404 page not found', message: 'page not found' }),
  ],
  [
    'is not known, since nothing answers',
    '/task',
    'Network Error',
    () => Promise.reject({ code: 1000, message: 'Network Error' }),
  ],
  [
    'was moved into the item itself',
    '/project',
    'move.popup.moveToItself',
    () => [{ id: 's', ancestry: '/a:PROJECT/moved:PROJECT' }],
  ],
])('an item that is moved below a parent that %s', async (_, path, expected, readParent) => {
  const rest = new RecordingRestService((request) => (request.startsWith('GET') ? readParent() : []));
  const sending = sendPatch(new BaseApiService<PlainItem>(rest, path), ['moved'], chosen).asPromise();
  const outcome = await sending.then(
    () => (rest.bodies[1] as { patch: PatchOperation[] }).patch,
    ({ message }: Error) => message,
  );
  expect([rest.requests[0], outcome]).toEqual(['GET /sheet?ids=s&includeArchived=true', expected]);
});

test.each<[string, object]>([
  ['a list', { categoryIds: ['wall', 'roof'] }],
  ['a place', { ancestry: '/a:PROJECT/s:SHEET' }],
])('%s that is compared with the server during a logout is not sent as the next user', async (_, changes) => {
  onTestFinished(() => void vi.restoreAllMocks());
  const userId = vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('ann');
  const rest = new RecordingRestService(() => {
    userId.mockReturnValue('ben');
    return [{ id: 's', ancestry: '/a:PROJECT', categoryIds: ['wall'] }];
  });
  const before = { id: 'crack', ancestry: '/a:PROJECT', categoryIds: ['wall'] };
  const writes = new ApiWriteStrategy(new BaseApiService<PlainItem>(rest, '/task'));
  await expect(writes.update(before, { ...before, ...changes })).rejects.toBeUndefined();
  expect(rest.requests).toHaveLength(1);
});
