import Paper, { type PaperProps } from '@mui/material/Paper';

export const OutlinedCard = ({ sx = [], ...props }: PaperProps) => (
  <Paper variant="outlined" {...props} sx={[{ p: 2 }, ...(Array.isArray(sx) ? sx : [sx])]} />
);
