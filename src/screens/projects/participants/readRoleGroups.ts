import { DeviceOs } from '~/kernel/base/DeviceOs';
import { platform } from '~/kernel/base/platform';
import { IdentifiableUtils } from '~/kernel/values/IdentifiableUtils';
import { translate } from '~/i18n/translate';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { AssignmentUtils } from '~/entities/assignment/AssignmentUtils';
import { AvatarImageSize } from '~/entities/user/AvatarImageSize';
import type { User } from '~/entities/user/User';
import { UserCollection } from '~/entities/user/UserCollection';
import { UserUtils } from '~/entities/user/UserUtils';
import { Calverin } from '~/page-framework/app/Calverin';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { ObjectType } from '~/vocabulary/ObjectType';
import { makeRoleRows, type ParticipantRow } from './makeRoleRows';

/** A role, and who holds it on the project. */
export interface RoleGroup extends TreeItem {
  name: string;
  users: ParticipantRow[];
}

const avatarOf = ({ avatar }: User) => (avatar ? UserUtils.getFullAvatarPath(avatar, AvatarImageSize.Small) : '');
const distinct = (ids: readonly (string | undefined)[]) => [...new Set(ids.filter((id) => id !== undefined))];

/** Reads all roles with their members at once: hundreds of users need no more requests than one. */
export async function readRoleGroups(
  project: TreeItem,
  isExpanded: (roleId: string, organizationId: string) => boolean,
): Promise<RoleGroup[]> {
  const [roles] = await Promise.all([
    DomainContextProvider.queryByType(ObjectType.ROLE).getAll(),
    AssignmentUtils.initAssignments(),
    UserCollection.whenLoaded(),
  ]);
  // The roles would look empty.
  if (!AssignmentUtils.isLoaded()) throw new Error('the assignments are not known');

  const assignments = AssignmentUtils.getAssignmentByProjectPath(project);
  const userIds = distinct(assignments.flatMap(({ userIds: ids }) => ids ?? []));
  const users = IdentifiableUtils.asMap(await UserUtils.getUsersByIds(userIds, { includeArchived: true }));
  const organizationIds = distinct([...users.values()].map(({ organizationId }) => organizationId || undefined));
  const organizations = IdentifiableUtils.asMap(
    await DomainContextProvider.queryByType(ObjectType.ORGANIZATION).getByIds(organizationIds, {
      includeArchived: true,
    }),
  );

  const shared = {
    organizations,
    avatarOf,
    isCorporate: Calverin.isCorporate(),
    // iOS dials a number after "tel:" without asking.
    phonePrefix: platform.isNative && DeviceOs.os() === DeviceOs.TYPE_IOS ? 'telprompt:' : 'tel:',
    appointedText: translate.getTranslate('project.ic.appointedAsAbove'),
  };
  const groups = roles.map(({ id, name = '' }): RoleGroup => {
    const memberIds = assignments.filter(({ roleId }) => roleId === id).flatMap(({ userIds: ids }) => ids ?? []);
    return {
      ...{ id, name, type: ObjectType.ROLE },
      users: makeRoleRows({
        ...shared,
        users: distinct(memberIds).flatMap((userId) => users.get(userId) ?? []),
        ownIds: new Set(AssignmentUtils.getRoleUsersIdsByPath(project, id)),
        isExpanded: (organizationId) => isExpanded(id, organizationId),
      }),
    };
  });
  return groups.sort((a, b) => (a.name < b.name ? -1 : a.name > b.name ? 1 : 0));
}
