import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import type { MenuAction } from '~/components/menus/ActionMenuList';

/** Actions side by side. */
export const InlineButtons = ({ buttons }: { buttons: readonly (MenuAction & { id?: string })[] }) => (
  <Box sx={{ display: 'flex', gap: 1, whiteSpace: 'nowrap' }}>
    {buttons.map(({ id, icon, title, disabled, onClick }) => (
      <Button
        key={title}
        id={id}
        color="primary"
        startIcon={icon}
        disabled={disabled}
        onClick={(event) => {
          event.stopPropagation();
          onClick?.(event, undefined);
        }}
      >
        {title}
      </Button>
    ))}
  </Box>
);
