import SvgIcon, { type SvgIconProps } from '@mui/material/SvgIcon';
import { COMMON_COLOR } from '../theme/colors/COMMON_COLOR';

/** Creates an icon of three rounded horizontal bars with these lengths. */
export const bars = (...lengths: readonly [number, number, number]) =>
  function BarsIcon(props: SvgIconProps) {
    return (
      <SvgIcon {...props}>
        <path
          fill={COMMON_COLOR.BLACK}
          fillOpacity={0.56}
          d={lengths.map((length, row) => `M4 ${6 + 5 * row}h${length - 2}a1 1 0 0 1 0 2H4a1 1 0 0 1 0-2z`).join('')}
        />
      </SvgIcon>
    );
  };
