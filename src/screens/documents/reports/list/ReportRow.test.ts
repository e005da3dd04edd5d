import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { getKnownAncestors } from '~/kernel/ports/getKnownAncestors';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { PermissionCollection } from '~/access/PermissionCollection';
import { Report } from '~/entities/report/Report';
import { User } from '~/entities/user/User';
import { UserUtils } from '~/entities/user/UserUtils';
import { toReportRows } from './ReportRow';

afterEach(() => void vi.restoreAllMocks());

test.each([
  ['report:delete', ['of a colleague', 'mine', 'in my project']],
  ['report:deleteOwn', ['mine', 'in my project']],
  ['report:create', []],
])('with the right "%s" the user may delete %j', async (policy, expected) => {
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('me');
  vi.spyOn(UserUtils, 'getUsersByIds').mockResolvedValue([]);
  vi.spyOn(PermissionCollection, 'getResultPolicyByPath').mockReturnValue(new Set([policy]));
  onTestFinished(getKnownAncestors.fill((id, type) => [{ id, type, owner: id === 'my-project' ? 'me' : 'anna' }]));
  const rows = await toReportRows(
    [
      { name: 'of a colleague', owner: 'anna', ancestry: '/tower:PROJECT' },
      { name: 'mine', owner: 'me', ancestry: '/tower:PROJECT' },
      { name: 'in my project', owner: 'anna', ancestry: '/my-project:PROJECT' },
    ].map((fields, index) => EntityMapper.toDomainEntity(Report, { id: `r${index}`, ...fields })),
  );
  expect(rows.flatMap(({ canDelete, name }) => (canDelete ? name : []))).toEqual(expected);
});

test('the author is named after he has left, also while the list of all people is still on its way', async () => {
  const gone = EntityMapper.toDomainEntity(User, { id: 'gone', name: 'Anna', archivedDate: 1 });
  const getByIds = async (_: unknown, options?: ReadOptions) => (options?.includeArchived ? [gone] : []);
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getByIds } as never);
  const rows = await toReportRows([EntityMapper.toDomainEntity(Report, { id: 'r', owner: 'gone' })]);
  expect(rows[0]!.ownerName).toBe('Anna');
});
