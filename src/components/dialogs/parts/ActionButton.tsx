import Button from '@mui/material/Button';
import type { DialogAction } from './DialogAction';

const ALERT = { bgcolor: 'error.500', border: 1, borderColor: 'error.500', color: 'common.white' };

export const ActionButton = ({ action }: { action: DialogAction }) => (
  <Button
    className={action.className}
    style={action.style}
    color={action.color}
    variant={action.buttonVariant}
    disabled={action.disabled}
    fullWidth={action.fullWidth}
    size={action.size}
    data-ui-test={action.uiTestId}
    onClick={action.onClick}
    sx={action.isAlert ? { '&, &:hover': ALERT, '&:hover': { bgcolor: 'error.600' } } : undefined}
  >
    {action.title}
  </Button>
);
