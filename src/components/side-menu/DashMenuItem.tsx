import Box from '@mui/material/Box';
import ListItem from '@mui/material/ListItem';
import ListItemButton from '@mui/material/ListItemButton';
import Typography from '@mui/material/Typography';
import { IconByValue } from '../icons/IconByValue';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';
import type { MenuEntry } from './MenuEntry';

interface Props {
  entry: MenuEntry;
  isSelected: boolean;
  onClick: (entry: MenuEntry) => void;
}

export const DashMenuItem = ({ entry, isSelected, onClick }: Props) => (
  <ListItem disablePadding>
    <ListItemButton
      selected={isSelected}
      aria-current={isSelected ? 'page' : undefined}
      onClick={() => onClick(entry)}
      sx={{
        gap: 2,
        height: 48,
        minWidth: 0,
        px: 2,
        borderRadius: CORNER_RADIUS.MEDIUM,
        color: 'text.primary',
        // The selected entry's colour is legible only on white.
        '&.Mui-selected, &.Mui-selected:hover, &.Mui-selected.Mui-focusVisible': {
          bgcolor: 'common.white',
          boxShadow: 3,
          color: 'warning.500',
        },
      }}
    >
      {/* Keeps its place when the server names an icon that the app lacks. */}
      <Box sx={{ display: 'flex', flex: 'none', width: 24, color: isSelected ? 'inherit' : 'text.secondary' }}>
        <IconByValue value={entry.icon} />
      </Box>
      <Typography variant="body2" component="span" noWrap sx={{ fontWeight: isSelected ? 600 : 500 }}>
        {entry.title}
      </Typography>
    </ListItemButton>
  </ListItem>
);
