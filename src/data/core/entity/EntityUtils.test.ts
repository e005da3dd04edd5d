import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { getKnownAncestors } from '~/kernel/ports/getKnownAncestors';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '../DomainContextProvider';
import { EntityUtils } from './EntityUtils';

const PATH = '/o1:ORGANIZATION/p1:PROJECT/plan1:PLAN/s1:SHEET';
const owners: Record<string, string> = {};
let read: string[];

beforeEach(() => {
  read = [];
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('me');
  vi.spyOn(DomainContextProvider, 'queryByType').mockImplementation(((type: string) => ({
    getByIds(ids: string[]) {
      read.push(type);
      if (type === 'plan' && owners.plan === 'refused') throw new Error('refused');
      return Promise.resolve(ids.map((id) => ({ id, owner: owners[type] })));
    },
  })) as never);
});
afterEach(() => {
  vi.restoreAllMocks();
  for (const type of Object.keys(owners)) delete owners[type];
});

test.each([
  ['its plan', 'task', { plan: 'me' }, true, ['plan']],
  ['the organisation', 'task', { organization: 'me' }, true, ['plan', 'project', 'organization']],
  ['a plan, which says nothing about a sheet', 'sheet', { plan: 'me' }, false, ['project', 'organization']],
  ['a plan that cannot be read', 'task', { plan: 'refused', project: 'me' }, true, ['plan', 'project']],
] as const)('asks no further than needed when I own %s', async (_, type, owned, isOwn, types) => {
  Object.assign(owners, owned);
  expect(await EntityUtils.isOwn({ id: 'x', type, owner: 'other', ancestry: PATH })).toBe(isOwn);
  expect(read).toEqual(types);
});

test('answers at once by what is in memory', () => {
  const task = { id: 't1', type: 'task', owner: 'other' } as const;
  expect(EntityUtils.isOwnEntity(task)).toBe(false);
  const putBack = getKnownAncestors.fill((id, type) => [
    { id, type },
    { id: 'p1', type: 'project', owner: 'me' },
  ]);
  expect(EntityUtils.isOwnEntity(task)).toBe(true);
  putBack();
});

test.each([
  [{ assignUsers: ['me', 'other'] }, true],
  [{ assignUsers: ['other', 'me'] }, false],
  [{}, false],
  [null, false],
])('%j is assigned to me: %s', (entity, isAssigned) => {
  expect(EntityUtils.isAssignEntity(entity)).toBe(isAssigned);
});
