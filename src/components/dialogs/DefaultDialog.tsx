import { Dialog, type DialogProps } from '../root/Dialog';
import DialogContent from '@mui/material/DialogContent';
import type { ReactNode } from 'react';
import { DialogTitleContent, type DialogTitleContentProps } from './parts/DialogTitleContent';
import { hiddenScrollBar } from './parts/hiddenScrollBar';
import type { ScreenFlags } from './parts/ScreenFlags';
import { DIALOG_SPLITTER_TITLE_HEIGHT, DIALOG_SPLITTER_TITLE_HEIGHT_MOBILE } from './parts/splitterSizes';

interface Props
  extends
    Pick<
      DialogTitleContentProps,
      'dialogTitleChildren' | 'withBackIcon' | 'withCloseIcon' | 'disableTypography' | 'onBack' | 'onClose'
    >,
    Pick<DialogProps, 'fullScreen' | 'maxWidth' | 'fullWidth' | 'disableEnforceFocus'>,
    Pick<ScreenFlags, 'isMobileScreen' | 'isTabletScreen'> {
  isOpen: boolean;
  dialogContentChildren?: ReactNode;
  /** The height of the dialog where it is a window, px. */
  height?: number;
  /** Makes the backdrop invisible. It still takes clicks. */
  hideBackdrop?: boolean;
  classes?: { dialogPaper?: string; dialogTitle?: string; dialogContent?: string };
}

const HEIGHT = 420;

/** A fixed title over content that scrolls. */
export function DefaultDialog({
  isOpen,
  onClose,
  dialogTitleChildren,
  dialogContentChildren,
  fullScreen,
  maxWidth,
  fullWidth,
  height = HEIGHT,
  hideBackdrop = false,
  disableEnforceFocus = false,
  isMobileScreen = false,
  isTabletScreen = false,
  classes = {},
  ...title
}: Props) {
  const isNarrow = isMobileScreen || isTabletScreen;
  return (
    <Dialog
      open={isOpen}
      onClose={onClose}
      fullScreen={fullScreen}
      maxWidth={maxWidth}
      fullWidth={fullWidth}
      disableEnforceFocus={disableEnforceFocus}
      slotProps={{
        backdrop: { invisible: hideBackdrop },
        paper: {
          elevation: 24,
          className: classes.dialogPaper,
          sx: isNarrow ? { height: '100%', borderRadius: 0 } : { height },
        },
      }}
      sx={{
        '& .MuiDialogTitle-root': {
          height: isMobileScreen ? DIALOG_SPLITTER_TITLE_HEIGHT_MOBILE : DIALOG_SPLITTER_TITLE_HEIGHT,
          px: isMobileScreen ? 2 : 3,
        },
      }}
    >
      {dialogTitleChildren && (
        <DialogTitleContent
          {...title}
          onClose={onClose}
          dialogTitleChildren={dialogTitleChildren}
          classes={{ dialogTitle: classes.dialogTitle }}
        />
      )}
      {dialogContentChildren && (
        <DialogContent
          tabIndex={0}
          className={classes.dialogContent}
          sx={{ p: isMobileScreen ? 2 : 3, '&&': { pt: 0 }, scrollBehavior: 'smooth', ...hiddenScrollBar }}
        >
          {dialogContentChildren}
        </DialogContent>
      )}
    </Dialog>
  );
}
