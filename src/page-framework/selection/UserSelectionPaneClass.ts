import { CommonLogger } from '~/kernel/base/CommonLogger';
import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { nameOrganizations } from '~/entities/user/nameOrganizations';
import { UserUtils } from '~/entities/user/UserUtils';
import { ObjectType } from '~/vocabulary/ObjectType';
import { LoadingSelectionPane } from './LoadingSelectionPane';
import type { SelectionRow } from './SelectionPane';

export interface ListedUser {
  id: string;
  name?: string;
  escapedName?: EscapedHtml;
  email?: string;
  organization?: string;
  avatar?: string;
  state?: number;
}

export interface UserRow extends SelectionRow, Pick<ListedUser, 'name' | 'email'> {
  escapedName: EscapedHtml;
  organization: string;
  thumbnail: string;
  isUserDeleted: boolean;
  isUserOrgDeleted: boolean;
}

/** Selects one user. The extra entries are listed first, then the current user, then the others. */
export class UserSelectionPaneClass extends LoadingSelectionPane<UserRow> {
  constructor() {
    super({ template: 'selection/user-selection', field: 'users' });
  }

  setList(
    users: readonly string[] | readonly ListedUser[],
    extraUsers?: readonly (ListedUser | null | undefined)[] | null,
    options?: ReadOptions,
    areIds = true,
  ): Promise<void> {
    const leading = [...(extraUsers ?? []), UserUtils.getUserById(CurrentUser.getUserId())];
    const query = () => DomainContextProvider.queryByType(ObjectType.USER).getByIds(users as string[], options);
    return this.fill(
      () => toRows(leading.filter((user) => user !== null && user !== undefined)),
      async () => toRows(areIds ? await query() : (users as ListedUser[])),
    );
  }

  getSelected(): UserRow[] {
    return this.getSelectedRows();
  }
}

/** Thousands of users belong to a few organisations, so each organisation is checked once. */
function toRows(users: readonly ListedUser[]): Promise<UserRow[]> {
  const checks = new Map<string | undefined, Promise<boolean>>();
  const nameOrganization = nameOrganizations();
  return Promise.all(
    users.map(async (user) => {
      const organizationId = UserUtils.getUserById(user.id)?.organizationId;
      if (!checks.has(organizationId)) checks.set(organizationId, isOrganizationDeleted(user.id));
      return toRow(user, nameOrganization(user), await checks.get(organizationId)!);
    }),
  );
}

function isOrganizationDeleted(userId: string): Promise<boolean> {
  return UserUtils.isUserOrgDeleted(userId).catch((failure: unknown) => {
    CommonLogger.error('cannot read the organisation of a user', failure);
    return false;
  });
}

function toRow(user: ListedUser, organization: string, isUserOrgDeleted: boolean): UserRow {
  const { id, name, email, avatar } = user;
  const row: UserRow = {
    id,
    name,
    email,
    escapedName: UserUtils.getUserDisplayName(id) || (user.escapedName ?? escapeHtml(name ?? '')),
    organization,
    thumbnail: UserUtils.getDefaultAvatarPath(id),
    state: user.state ?? 0,
    isUserDeleted: UserUtils.isUserDeleted(id),
    isUserOrgDeleted,
  };
  if (avatar) UserUtils.getAvatarPath({ avatar }, (path) => void (row.thumbnail = path));
  return row;
}
