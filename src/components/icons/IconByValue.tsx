import type { SvgIconProps } from '@mui/material/SvgIcon';
import { joinSx } from '../theme/joinSx';
import { VyxIconByType } from './VyxIconByType';
import type { VyxIconValue } from './VyxIcon';

interface Props extends SvgIconProps {
  /** May come from a server. An unknown name renders nothing. */
  value?: string | null;
}

export function IconByValue({ value, sx, ...props }: Props) {
  if (!value || !Object.hasOwn(VyxIconByType, value)) return null;
  const Icon = VyxIconByType[value as VyxIconValue];
  return <Icon {...props} sx={joinSx({ '& path': { fill: 'inherit' } }, sx)} />;
}
