import { getShownName } from './getShownName';
import { nameOrganizations } from './nameOrganizations';
import type { User } from './User';
import { UserUtils } from './UserUtils';

export interface UserSelectionItem {
  id: string;
  name: string;
  isSelected: boolean;
  avatar: string;
  organization: string;
  isArchived: boolean;
}

type IsSelected = (id: string) => boolean;

/** Turns users into the rows of selection lists. */
export const UserMapper = {
  toSelectionViewDto(users: readonly User[], isSelected?: IsSelected): UserSelectionItem[] {
    const nameOrganization = nameOrganizations();
    return users.map((user) => ({
      ...UserMapper.toSingleSelectionViewDto(user, isSelected),
      organization: nameOrganization(user),
    }));
  },

  toSingleSelectionViewDto: (user: User, isSelected: IsSelected = () => false): UserSelectionItem => ({
    id: user.id,
    name: getShownName(user),
    isSelected: isSelected(user.id),
    avatar: UserUtils.getDefaultAvatarPath(user.id),
    organization: user.organization ?? '',
    isArchived: UserUtils.isDeleted(user),
  }),
};
