import { expect, test } from 'vitest';
import { BaseApiService } from '~/server/rest/BaseApiService';
import type { PatchOperation } from '~/server/rest/createPatch';
import type { PlainItem } from '../core/entity/PlainItem';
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
  ['may not be read', '/task', chosen, () => Promise.reject({ status: 403, message: 'No' })],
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
  expect([rest.requests[0], outcome]).toEqual(['GET /sheet?ids=s', expected]);
});
