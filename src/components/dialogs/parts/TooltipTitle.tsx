import Box from '@mui/material/Box';
import { CORNER_RADIUS } from '../../theme/sizes/CORNER_RADIUS';

interface Props {
  title: string;
  /** Only displayed: the screen or the dialog must handle the key itself. */
  hotKey?: string;
}

export const TooltipTitle = ({ title, hotKey }: Props) => (
  <Box component="span" sx={{ display: 'flex', alignItems: 'center', gap: 1 }}>
    {title}
    {hotKey && (
      <Box
        component="kbd"
        sx={{
          minWidth: 24,
          height: 24,
          px: 0.5,
          border: 1,
          borderColor: 'divider',
          borderRadius: CORNER_RADIUS.SMALL,
          bgcolor: 'grey.100',
          typography: 'caption',
          lineHeight: '22px',
          textAlign: 'center',
        }}
      >
        {hotKey}
      </Box>
    )}
  </Box>
);
