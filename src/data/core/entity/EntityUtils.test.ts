import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { getKnownAncestors } from '~/kernel/ports/getKnownAncestors';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '../DomainContextProvider';
import { EntityUtils } from './EntityUtils';

const PATH = '/o1:ORGANIZATION/p1:PROJECT/plan1:PLAN/s1:SHEET';
const owners: Record<string, string> = {};

beforeEach(() => {
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('me');
  vi.spyOn(DomainContextProvider, 'queryByType').mockImplementation(((type: string) => ({
    getByIds(ids: string[]) {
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
  ['its plan', 'task', { plan: 'me' }, true],
  ['the organisation', 'task', { organization: 'me' }, true],
  ['a plan, which says nothing about a sheet', 'sheet', { plan: 'me' }, false],
  ['a plan that cannot be read', 'task', { plan: 'refused', project: 'me' }, true],
] as const)('whether an item is mine by %s', async (_, type, owned, isOwn) => {
  Object.assign(owners, owned);
  expect(await EntityUtils.isOwn({ id: 'x', type, owner: 'other', ancestry: PATH })).toBe(isOwn);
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
