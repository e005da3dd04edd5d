import type { SvgIconProps } from '@mui/material/SvgIcon';
import { useTheme } from '@mui/material/styles';
import type { DictionaryValue } from '~/entities/dictionary/Dictionary';
import { StatusUndoneIcon } from '~/components/icons/icons';
import { toStatusColor } from './toStatusColor';

/** Grey without a status. */
export const StatusIcon = ({ status, ...props }: SvgIconProps & { status?: DictionaryValue }) => (
  <StatusUndoneIcon color="action" {...props} style={{ color: toStatusColor(useTheme(), status?.color) }} />
);
