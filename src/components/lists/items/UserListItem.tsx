import { ListItemWithAvatar, type ListItemWithAvatarProps } from './ListItemWithAvatar';
import type { ShownUser } from './ShownUser';

interface Props extends Pick<
  ListItemWithAvatarProps,
  'onMouseOver' | 'onMouseLeave' | 'children' | 'className' | 'style'
> {
  user: Omit<ShownUser, 'id'>;
  classes?: { userInfo?: string; userDataText?: string; userName?: string };
}

export const UserListItem = ({ user, classes = {}, ...row }: Props) => (
  <ListItemWithAvatar
    {...row}
    title={user.name}
    subTitle={user.organization}
    avatar={user.avatar}
    isArchivedUser={user.isArchived}
    classes={{ root: classes.userInfo, textContainer: classes.userDataText, title: classes.userName }}
  />
);
