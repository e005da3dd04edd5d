import KitIconButton, { type IconButtonProps } from '@mui/material/IconButton';
import { CORNER_RADIUS } from '../../theme/sizes/CORNER_RADIUS';
import { IconButtonSize } from './IconButtonSize';

interface Props extends Omit<IconButtonProps, 'size' | 'sx'> {
  size?: IconButtonSize;
}

export const IconButton = ({ size = IconButtonSize.Medium, ...props }: Props) => (
  <KitIconButton
    {...props}
    sx={{
      flex: 'none',
      width: size,
      height: size,
      p: 0,
      borderRadius: size < IconButtonSize.Medium ? CORNER_RADIUS.SMALL : CORNER_RADIUS.MEDIUM,
    }}
  />
);
