import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import Slide from '@mui/material/Slide';
import type { ReactNode } from 'react';
import { DialogWithActions } from '~/components/dialogs/DialogWithActions';
import { words } from './words';

interface Props {
  isOpen: boolean;
  modalTitle: string;
  hideOkButton: boolean;
  isLoading: boolean;
  onClose: () => void;
  onSubmit: () => void;
  children: ReactNode;
}

const PANEL_HEIGHT_PX = 80;

/** Fills the screen. Its button slides in from below when there is something to save. */
export const AddChecklistInstanceDialogMobile = ({
  isOpen,
  modalTitle,
  hideOkButton,
  isLoading,
  onClose,
  onSubmit,
  children,
}: Props) => (
  <DialogWithActions
    isOpen={isOpen}
    fullScreen
    modalTitle={modalTitle}
    onClose={onClose}
    dialogContentProps={{ sx: { p: 2, pb: `${PANEL_HEIGHT_PX}px` } }}
  >
    {children}
    <Slide direction="up" in={!hideOkButton} mountOnEnter unmountOnExit>
      <Box
        sx={{
          boxSizing: 'border-box',
          position: 'absolute',
          right: 0,
          bottom: 0,
          left: 0,
          height: PANEL_HEIGHT_PX,
          p: 2,
          borderTop: 1,
          borderColor: 'divider',
          bgcolor: 'background.paper',
        }}
      >
        <Button
          variant="contained"
          color="primary"
          fullWidth
          disabled={isLoading}
          data-ui-test="createChecklist"
          onClick={onSubmit}
          sx={{ height: 48 }}
        >
          {words.text('checklist.createButton')}
        </Button>
      </Box>
    </Slide>
  </DialogWithActions>
);
