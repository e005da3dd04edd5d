import SvgIcon, { type SvgIconProps } from '@mui/material/SvgIcon';
import { COMMON_COLOR } from '../theme/colors/COMMON_COLOR';

export function CircleIcon(props: SvgIconProps) {
  return (
    <SvgIcon {...props}>
      <circle cx={12} cy={12} r={8} fill={COMMON_COLOR.BLACK} fillOpacity={0.1} />
      <circle cx={12} cy={12} r={9} fill="none" stroke={COMMON_COLOR.BLACK} strokeOpacity={0.56} strokeWidth={2} />
    </SvgIcon>
  );
}
