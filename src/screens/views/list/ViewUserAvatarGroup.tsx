import AvatarGroup from '@mui/material/AvatarGroup';
import Tooltip from '@mui/material/Tooltip';
import { AvatarSize } from '~/components/icons/AvatarSize';
import { UserAvatar } from '~/components/icons/UserAvatar';
import type { RenderUser } from './ListRenderItem';
import { ViewUserList } from './ViewUserList';

interface Props {
  users: readonly RenderUser[];
}

const SHOWN = 2;
/** The group counts the avatar with the number of the others. */
const MAX = SHOWN + 1;
const SMALL = { width: AvatarSize.Small, height: AvatarSize.Small, fontSize: 12 };
const SURPLUS = { bgcolor: 'grey.200', color: 'text.primary' };

/** The people of an item. The tooltip names all of them. */
export const ViewUserAvatarGroup = ({ users }: Props) => (
  <Tooltip title={users.length > 0 && <ViewUserList users={users} />}>
    <AvatarGroup
      slotProps={{ surplus: { sx: SURPLUS } }}
      max={MAX}
      total={users.length}
      sx={{ flex: 'none', '& > .MuiAvatar-root': SMALL }}
    >
      {users.length ? (
        users
          .slice(0, SHOWN)
          .map(({ avatar, name }, index) => (
            <UserAvatar key={index} avatar={avatar} name={name} size={AvatarSize.Small} />
          ))
      ) : (
        <UserAvatar size={AvatarSize.Small} />
      )}
    </AvatarGroup>
  </Tooltip>
);
