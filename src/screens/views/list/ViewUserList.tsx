import Divider from '@mui/material/Divider';
import { Fragment } from 'react';
import { AvatarSize } from '~/components/icons/AvatarSize';
import { ListItemWithAvatar } from '~/components/lists/items/ListItemWithAvatar';
import type { RenderUser } from './ListRenderItem';

export const ViewUserList = ({ users }: { users: readonly RenderUser[] }) =>
  users.map(({ name, caption, avatar }, index) => (
    <Fragment key={index}>
      {index > 0 && <Divider />}
      <ListItemWithAvatar title={name} subTitle={caption} avatar={avatar} avatarSize={AvatarSize.Medium} />
    </Fragment>
  ));
