import Box from '@mui/material/Box';
import ButtonBase from '@mui/material/ButtonBase';
import type { MouseEventHandler, ReactNode } from 'react';
import type { AvatarSize } from '../../icons/AvatarSize';
import { UserAvatar } from '../../icons/UserAvatar';
import type { Styled } from '../Styled';
import { TwoLines } from './TwoLines';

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
        isNameBeside
      />
      <TwoLines title={title} titleVariant={variant && 'subtitle2'} description={subTitle} classes={classes} />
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
