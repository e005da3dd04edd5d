import Box from '@mui/material/Box';
import SvgIcon, { type SvgIconProps } from '@mui/material/SvgIcon';
import { SvgIconSize } from './SvgIconSize';

interface Props extends SvgIconProps {
  size?: SvgIconSize;
}

/** An icon whose view box and displayed size are both `size`. */
export const IconWrapper = ({ size = SvgIconSize.MEDIUM, children, style, ...props }: Props) => (
  <Box sx={{ display: 'flex', alignItems: 'center', justifyContent: 'center', fontSize: size }}>
    <SvgIcon
      viewBox={`0 0 ${size} ${size}`}
      fontSize="inherit"
      style={{ width: size, height: size, ...style }}
      {...props}
    >
      {children}
    </SvgIcon>
  </Box>
);
