import { useTheme } from '@mui/material/styles';
import type { SvgIconProps } from '@mui/material/SvgIcon';
import { ThemeUtils } from '../theme/ThemeUtils';
import { IconByValue } from './IconByValue';

interface Props extends SvgIconProps {
  /** `color` is a path into the palette, such as "primary.main". */
  status: { icon?: string | null; color?: string | null };
}

export function IconByStatus({ status, style, ...props }: Props) {
  const color = ThemeUtils.toThemeColor(useTheme(), status.color);
  return <IconByValue value={status.icon} style={{ ...(color && { color }), ...style }} {...props} />;
}
