import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import type { Organization } from '~/entities/organization/Organization';
import type { User } from '~/entities/user/User';

/** A user, or above the users of an organisation the organisation itself. */
export interface ParticipantRow {
  id: string;
  name: string;
  escapedName: EscapedHtml;
  /** Empty for a user without an organisation. */
  orgId: string;
  thumbnail: string;
  escapedPosition: EscapedHtml;
  hasPosition: boolean;
  phone: string;
  isPhoneExist: boolean;
  phoneLink: string;
  isUser: boolean;
  /** Whether the user stands right below the row of the organisation or, without such rows, whether it was found. */
  isOrgExist: boolean;
  /** The user holds the role through a project above this one, so he cannot lose it here. */
  isReadonly: boolean;
  /** For a user the same as `isReadonly`. For an organisation: one of its users is read-only. */
  isTopAssign: boolean;
  isDeleted: boolean;
  expanded: boolean;
  /** One of `CONST_RMTYPES`. */
  isRemoved: number;
}

export interface RoleSources {
  /** Everybody who holds the role, on the project itself or above it. */
  users: readonly User[];
  /** The ids of those who hold it on the project itself. */
  ownIds: ReadonlySet<string>;
  organizations: ReadonlyMap<string, Organization>;
  /** Groups the users by their organisations. */
  isCorporate: boolean;
  isExpanded: (organizationId: string) => boolean;
  avatarOf: (user: User) => string;
  /** What stands before a telephone number in a link. */
  phonePrefix: string;
  /** Follows the name of whoever is appointed above the project. */
  appointedText: string;
}

const NO_TEXT = escapeHtml('');
const byKey = ([a]: [string, unknown], [b]: [string, unknown]) => (a < b ? -1 : a > b ? 1 : 0);

/** The rows of one role, in the order in which they are shown. */
export function makeRoleRows(sources: RoleSources): ParticipantRow[] {
  const { users, isCorporate } = sources;
  const keyOf = ({ orgId, isDeleted, isTopAssign, name }: ParticipantRow) =>
    isCorporate
      ? `${orgId || 0}0${isTopAssign ? 0 : 1}0${name}`
      : `${isDeleted ? 1 : 0}|${isTopAssign ? 0 : 1}|${name}`;
  const rows = users
    .map((user) => toUserRow(user, sources))
    .map((row): [string, ParticipantRow] => [keyOf(row), row])
    .sort(byKey)
    .map(([, row]) => row);
  return isCorporate ? withOrganizations(rows, sources) : rows;
}

const nameOf = (name: string, isTopAssign: boolean, appointedText: string) =>
  escapeHtml(isTopAssign ? `${name} (${appointedText})` : name);

function toUserRow(user: User, sources: RoleSources): ParticipantRow {
  const { ownIds, organizations, isCorporate, isExpanded, avatarOf, phonePrefix, appointedText } = sources;
  const { id, email = '', phone = '', position = '' } = user;
  const name = user.name || email;
  const orgId = user.organizationId ?? '';
  const isTopAssign = !ownIds.has(id);
  return {
    ...{ id, name, orgId, phone, isTopAssign },
    escapedName: nameOf(name, isTopAssign, appointedText),
    thumbnail: avatarOf(user),
    escapedPosition: escapeHtml(position),
    hasPosition: Boolean(position),
    isPhoneExist: Boolean(phone),
    phoneLink: phonePrefix + phone,
    isUser: true,
    isOrgExist: !isCorporate && organizations.has(orgId),
    isReadonly: isTopAssign,
    isDeleted: Boolean(user.archivedDate),
    expanded: !isCorporate || isExpanded(orgId),
    isRemoved: 0,
  };
}

/** Puts the row of each organisation before its first user. The users are sorted by organisation. */
function withOrganizations(rows: readonly ParticipantRow[], sources: RoleSources): ParticipantRow[] {
  const { organizations, isExpanded, appointedText } = sources;
  const toRow = (organization: Organization): ParticipantRow => {
    const { id, name = '' } = organization;
    const isTopAssign = rows.some((row) => row.orgId === id && row.isTopAssign);
    return {
      ...{ id, name, orgId: id, isTopAssign },
      escapedName: nameOf(name, isTopAssign, appointedText),
      ...{ thumbnail: '', escapedPosition: NO_TEXT, hasPosition: false, phone: '', isPhoneExist: false, phoneLink: '' },
      ...{ isUser: false, isOrgExist: false, isReadonly: false, isRemoved: 0 },
      isDeleted: Boolean(organization.archivedDate),
      expanded: isExpanded(id),
    };
  };
  return rows.flatMap((row, index) => {
    const organization = organizations.get(row.orgId);
    const isFirst = row.orgId !== rows[index - 1]?.orgId;
    return organization && isFirst ? [toRow(organization), { ...row, isOrgExist: true }] : [row];
  });
}
