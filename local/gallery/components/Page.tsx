/*
 * Wraps a section in the screen providers and a centred main element of limited width, with the
 * title as the only h1 it adds; the children must be inside it to get what the providers supply.
 */
import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import type { ReactNode } from 'react';
import { ScreenProviders } from '~/components/root/ScreenProviders';

export const Page = ({ title, children }: { title: string; children: ReactNode }) => (
  <ScreenProviders>
    <Box component="main" sx={{ maxWidth: 1128, mx: 'auto', p: { xs: 2, sm: 3 } }}>
      <Typography variant="h4" component="h1" sx={{ mb: 4 }}>
        {title}
      </Typography>
      {children}
    </Box>
  </ScreenProviders>
);
