import Paper, { type PaperProps } from '@mui/material/Paper';
import { joinSx } from '../../theme/joinSx';

export const OutlinedCard = ({ sx, ...props }: PaperProps) => (
  <Paper variant="outlined" {...props} sx={joinSx({ p: 2 }, sx)} />
);
