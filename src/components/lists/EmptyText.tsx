import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import type { Styled } from './Styled';

export const EmptyText = observer(({ title, ...outer }: Styled & { title: string }) => (
  <Box {...outer} sx={{ display: 'grid', placeItems: 'center', height: '100%' }}>
    <Typography color="textSecondary" align="center">
      {title}
    </Typography>
  </Box>
));
