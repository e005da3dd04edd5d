import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { getKnownAncestors } from '~/kernel/ports/getKnownAncestors';
import { CurrentUser } from '~/server/session/CurrentUser';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { PermissionCollection } from '~/access/PermissionCollection';
import { Report } from '~/entities/report/Report';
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
