import DialogActions from '@mui/material/DialogActions';
import type { DialogAction } from './DialogAction';
import { ActionButton } from './ActionButton';
import { HintBelow } from './HintBelow';

export interface DialogActionButtonsProps {
  actions: readonly DialogAction[];
  /** Actions beyond this count are not shown. */
  maxActionButtonsCount?: number;
  isWideScreen?: boolean;
  disableSpacing?: boolean;
  className?: string;
}

export const DialogActionButtons = ({
  actions,
  maxActionButtonsCount = 3,
  isWideScreen = false,
  disableSpacing,
  className,
}: DialogActionButtonsProps) => (
  <DialogActions
    className={className}
    disableSpacing={disableSpacing}
    sx={{
      flex: 'none',
      flexWrap: actions.some(({ fullWidth }) => fullWidth) ? 'nowrap' : 'wrap',
      gap: 2,
      '&& > *': { ml: 0 },
    }}
  >
    {actions.slice(0, maxActionButtonsCount).map((action, place) => (
      <HintBelow key={place} hint={isWideScreen ? action.tooltip : undefined}>
        <ActionButton action={action} />
      </HintBelow>
    ))}
  </DialogActions>
);
