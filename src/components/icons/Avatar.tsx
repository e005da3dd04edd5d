import KitAvatar, { type AvatarProps } from '@mui/material/Avatar';
import { AvatarSize } from './AvatarSize';

interface Props extends Pick<AvatarProps, 'src' | 'alt' | 'children' | 'className' | 'style' | 'aria-hidden'> {
  size?: AvatarSize;
}

export const Avatar = ({ size = AvatarSize.Medium, style, ...props }: Props) => (
  <KitAvatar {...props} style={{ width: size, height: size, ...style }} />
);
