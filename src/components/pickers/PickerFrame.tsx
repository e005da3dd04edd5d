import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import { Dialog } from '../root/Dialog';
import type { ReactNode } from 'react';
import { AdaptiveMenu } from '../menus/AdaptiveMenu';
import { Z_INDEX_CONST } from '../theme/Z_INDEX_CONST';

interface Props {
  isOpen: boolean;
  /** A dialog over the page, instead of a popup under the field. */
  isModal: boolean;
  anchorEl?: Element | null;
  disablePortal?: boolean;
  label: string;
  onClose: () => void;
  /** Without buttons, a choice is accepted at once. */
  buttons?: { cancel: string; accept: string; canAccept: boolean; onAccept: () => void };
  children: ReactNode;
}

/** On a phone in landscape, the chosen value stands beside the clock or the calendar. */
export const SIDE_BY_SIDE = {
  '@media (height < 480px) and (width >= 640px)': { display: 'flex', alignItems: 'flex-start' },
};
/** Stays in view when the rest has to scroll. */
const BUTTONS = {
  position: 'sticky',
  bottom: 0,
  zIndex: Z_INDEX_CONST.RAISED,
  display: 'flex',
  gap: 1,
  justifyContent: 'flex-end',
  p: 2,
  pt: 1,
  bgcolor: 'inherit',
};

const PAPER = { maxHeight: 'calc(100% - 16px)', m: 0, bgcolor: 'grey.100' };

/** The dialog or popup around a calendar or a clock. */
export function PickerFrame({ isModal, buttons, children, ...frame }: Props) {
  const content = (
    <>
      <Box sx={SIDE_BY_SIDE}>{children}</Box>
      {buttons && (
        <Box sx={BUTTONS}>
          <Button data-ui-test="cancelButton" onClick={frame.onClose}>
            {buttons.cancel}
          </Button>
          <Button
            variant="contained"
            color="primary"
            data-ui-test="applyButton"
            disabled={!buttons.canAccept}
            onClick={buttons.onAccept}
          >
            {buttons.accept}
          </Button>
        </Box>
      )}
    </>
  );
  if (!isModal) {
    return (
      <AdaptiveMenu variant="popper" popperPlacement="bottom-start" {...frame}>
        {content}
      </AdaptiveMenu>
    );
  }
  return (
    <Dialog open={frame.isOpen} onClose={frame.onClose} slotProps={{ paper: { 'aria-label': frame.label, sx: PAPER } }}>
      {content}
    </Dialog>
  );
}
