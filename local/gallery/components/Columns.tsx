/*
 * Lays out its children in as many equal columns of at least 300px as fit, or in one full-width
 * column where the container is narrower.
 */
import Box from '@mui/material/Box';
import type { ReactNode } from 'react';

export const Columns = ({ children }: { children: ReactNode }) => (
  <Box
    sx={{
      display: 'grid',
      gridTemplateColumns: 'repeat(auto-fill, minmax(min(100%, 300px), 1fr))',
      gap: 3,
      alignItems: 'start',
    }}
  >
    {children}
  </Box>
);
