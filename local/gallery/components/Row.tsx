/*
 * Puts its children in a line that wraps when it is full, with even gaps and a margin below.
 */
import Box from '@mui/material/Box';
import type { ReactNode } from 'react';

export const Row = ({ children }: { children: ReactNode }) => (
  <Box sx={{ display: 'flex', flexWrap: 'wrap', gap: 2, alignItems: 'center', mb: 3 }}>{children}</Box>
);
