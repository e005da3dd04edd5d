import Box from '@mui/material/Box';
import ButtonBase from '@mui/material/ButtonBase';
import Typography from '@mui/material/Typography';
import type { MouseEventHandler, ReactNode } from 'react';
import type { AvatarSize } from '../icons/AvatarSize';
import { UserAvatar } from '../icons/UserAvatar';
import type { Styled } from './Styled';

export interface ListItemWithAvatarProps extends Styled {
  title?: string;
  subTitle?: string | null;
  /** The address of the photo. */
  avatar?: string | null;
  avatarSize?: AvatarSize;
  isArchivedUser?: boolean;
  /** "s" has a smaller title. */
  variant?: 's';
  onClick?: MouseEventHandler<HTMLElement>;
  onMouseOver?: MouseEventHandler<HTMLElement>;
  onMouseLeave?: MouseEventHandler<HTMLElement>;
  classes?: { root?: string; textContainer?: string; title?: string; avatar?: string };
  children?: ReactNode;
}

const ROW = { display: 'flex', flex: 1, gap: 2, alignItems: 'center', minWidth: 0 };

/** One person: the avatar, the name, a second line. */
export function ListItemWithAvatar({
  title,
  subTitle,
  avatar,
  avatarSize,
  isArchivedUser,
  variant,
  classes = {},
  className = '',
  children,
  ...outer
}: ListItemWithAvatarProps) {
  const root = { ...outer, className: `${className} ${classes.root ?? ''}`, sx: ROW };
  const content = (
    <>
      <UserAvatar
        className={classes.avatar}
        avatar={avatar}
        name={title}
        size={avatarSize}
        isArchivedUser={isArchivedUser}
      />
      <Box className={classes.textContainer} sx={{ flex: 1, minWidth: 0 }}>
        <Typography variant={variant ? 'subtitle2' : 'body1'} component="div" noWrap className={classes.title}>
          {title}
        </Typography>
        {subTitle && (
          <Typography variant="caption" component="div" color="textSecondary" noWrap>
            {subTitle}
          </Typography>
        )}
      </Box>
      {children}
    </>
  );
  if (!outer.onClick) return <Box {...root}>{content}</Box>;
  return (
    <ButtonBase component="div" disableRipple {...root}>
      {content}
    </ButtonBase>
  );
}
