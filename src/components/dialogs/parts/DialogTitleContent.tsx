import Box from '@mui/material/Box';
import DialogTitle from '@mui/material/DialogTitle';
import type { ReactNode } from 'react';
import { BackButton } from './BackButton';
import { CloseButton } from './CloseButton';
import { DialogHeading, HeadingBar } from './DialogHeading';

export interface DialogTitleContentProps {
  dialogTitleChildren?: ReactNode;
  withBackIcon?: boolean;
  onBack?: () => void;
  disableBackButton?: boolean;
  backIcon?: ReactNode;
  withCloseIcon?: boolean;
  onClose?: () => void;
  closeIcon?: ReactNode;
  /** Pass false to wrap the children in the title's typography. */
  disableTypography?: boolean;
  /** The children contain a `DialogHeading`. */
  hasHeading?: boolean;
  classes?: { dialogTitle?: string; backButton?: string; closeButton?: string };
}

/** The title bar of a dialog: back, the title, close. */
export const DialogTitleContent = ({
  dialogTitleChildren,
  withBackIcon = false,
  onBack,
  disableBackButton = false,
  backIcon,
  withCloseIcon = false,
  onClose,
  closeIcon,
  disableTypography = true,
  hasHeading = !disableTypography,
  classes = {},
}: DialogTitleContentProps) => (
  <DialogTitle
    component={hasHeading ? HeadingBar : 'div'}
    className={classes.dialogTitle}
    sx={{ display: 'flex', gap: 1, alignItems: 'center', width: '100%' }}
  >
    {withBackIcon && (
      <BackButton
        className={classes.backButton}
        data-ui-test="comeBackButton"
        disabled={disableBackButton}
        onClick={onBack}
      >
        {backIcon}
      </BackButton>
    )}
    <Box sx={{ display: 'flex', flex: 1, gap: 1, alignItems: 'center', minWidth: 0 }}>
      {disableTypography ? (
        dialogTitleChildren
      ) : (
        <DialogHeading variant="h6" noWrap>
          {dialogTitleChildren}
        </DialogHeading>
      )}
    </Box>
    {withCloseIcon && (
      <CloseButton className={classes.closeButton} data-ui-test="closeButton" hotKey="Esc" onClick={onClose}>
        {closeIcon}
      </CloseButton>
    )}
  </DialogTitle>
);
