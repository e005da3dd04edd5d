import Chip from '@mui/material/Chip';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';

interface Props {
  label: string;
  className?: string;
  style?: React.CSSProperties;
}

/** A small label, such as the one on archived items. */
export const CaptionBadge = (props: Props) => (
  <Chip
    size="small"
    sx={{
      boxSizing: 'content-box',
      height: 16,
      padding: '2px 4px',
      border: '1px solid',
      borderColor: 'common.white',
      borderRadius: CORNER_RADIUS.SMALL,
      bgcolor: 'grey.200',
      '& .MuiChip-label': { padding: 0, typography: 'caption', color: 'text.secondary' },
    }}
    {...props}
  />
);
