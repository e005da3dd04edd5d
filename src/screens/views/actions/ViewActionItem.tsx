/*
 * Draws a small button from an icon, a title and a badge with the name of a key. The badge is
 * hidden from screen readers, so the title alone names the button. Nothing here listens to the
 * keyboard: onClick reports presses of the button itself.
 */
import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import type { ReactNode } from 'react';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';

interface Props {
  title: string;
  /** Only displayed: the display of the view handles the key. */
  hotKey: string;
  startIcon: ReactNode;
  onClick: () => void;
}

const BADGE = {
  // Phones have no such keys.
  display: { xs: 'none', sm: 'inline' },
  ml: 1,
  px: 0.5,
  borderRadius: CORNER_RADIUS.SMALL,
  bgcolor: 'grey.200',
  typography: 'caption',
  fontSize: 10,
  whiteSpace: 'nowrap',
};

export const ViewActionItem = ({ title, hotKey, startIcon, onClick }: Props) => (
  <Button
    size="small"
    startIcon={startIcon}
    onClick={onClick}
    sx={{ color: 'text.primary', fontWeight: 'normal', whiteSpace: 'nowrap' }}
  >
    {title}
    <Box component="kbd" aria-hidden sx={BADGE}>
      {hotKey}
    </Box>
  </Button>
);
