import Box from '@mui/material/Box';
import { Dialog, type DialogProps } from '../root/Dialog';
import DialogContent, { type DialogContentProps } from '@mui/material/DialogContent';
import Divider from '@mui/material/Divider';
import Typography from '@mui/material/Typography';
import { type ReactNode, type Ref, useState } from 'react';
import { Drawer } from '../root/Drawer';
import { LEAST_CONTENT, SHORT_WINDOW } from '../theme/sizes/LOW_WINDOW';
import { BackButton } from './parts/BackButton';
import type { DialogAction } from './parts/DialogAction';
import { DialogActionButtons } from './parts/DialogActionButtons';
import { DialogTitleContent } from './parts/DialogTitleContent';
import { hiddenScrollBar } from './parts/hiddenScrollBar';

export interface UniversalDialogProps {
  isOpen: boolean;
  title?: string;
  actions?: readonly DialogAction[];
  withBackIcon?: boolean;
  disableBackButton?: boolean;
  onBack?: () => void;
  onClose?: () => void;
  isWideScreen?: boolean;
  classes?: { dialogPaper?: string; dialogContent?: string };
  /** Used by the window form only. */
  dialogProps?: Partial<DialogProps>;
  /** The sheet form uses only `ref`. */
  dialogContentProps?: DialogContentProps & { ref?: Ref<HTMLDivElement> };
  children?: ReactNode;
}

function WindowForm({
  isOpen,
  title,
  actions = [],
  withBackIcon,
  disableBackButton,
  onBack,
  onClose,
  classes = {},
  dialogProps,
  dialogContentProps,
  children,
}: UniversalDialogProps) {
  return (
    <Dialog
      open={isOpen}
      onClose={onClose}
      onBack={withBackIcon ? onBack : undefined}
      maxWidth="sm"
      fullWidth
      slotProps={{ paper: { className: classes.dialogPaper, sx: { height: 500 } } }}
      {...dialogProps}
    >
      <DialogTitleContent
        withBackIcon={withBackIcon}
        disableBackButton={disableBackButton}
        onBack={onBack}
        withCloseIcon
        onClose={onClose}
        disableTypography={false}
        dialogTitleChildren={title}
      />
      <DialogContent
        tabIndex={0}
        className={classes.dialogContent}
        sx={{ bgcolor: 'background.default', ...hiddenScrollBar }}
        {...dialogContentProps}
      >
        {children}
      </DialogContent>
      {actions.length > 0 && (
        <>
          <Divider />
          <DialogActionButtons actions={actions} isWideScreen />
        </>
      )}
    </Dialog>
  );
}

function SheetForm({
  isOpen,
  title,
  actions = [],
  withBackIcon,
  disableBackButton,
  onBack,
  onClose,
  classes = {},
  dialogContentProps,
  children,
}: UniversalDialogProps) {
  return (
    <Drawer
      isOpen={isOpen}
      onClose={onClose}
      onBack={withBackIcon ? onBack : undefined}
      height="calc(100dvh - 56px)"
      label={title}
      className={classes.dialogPaper}
    >
      <Box
        sx={{
          display: 'flex',
          flex: 'none',
          alignItems: 'center',
          minHeight: 56,
          px: 2,
          // While the user types a search, its place shows what is found.
          [SHORT_WINDOW]: withBackIcon ? undefined : { display: 'none' },
        }}
      >
        <Box sx={{ width: 40 }}>
          {withBackIcon && <BackButton data-ui-test="comeBackButton" disabled={disableBackButton} onClick={onBack} />}
        </Box>
        <Typography variant="subtitle2" component="h2" noWrap sx={{ flex: 1, textAlign: 'center' }}>
          {title}
        </Typography>
        <Box sx={{ width: 40 }} />
      </Box>
      <Box
        ref={dialogContentProps?.ref}
        tabIndex={0}
        className={classes.dialogContent}
        // Here a drag scrolls. The sheet is dragged away by its edge and its title.
        onTouchStart={({ nativeEvent }) => Object.assign(nativeEvent, { defaultMuiPrevented: true })}
        sx={{
          display: 'flex',
          flex: 1,
          flexDirection: 'column',
          minHeight: 0,
          overflowY: 'auto',
          px: 2,
          ...LEAST_CONTENT,
        }}
      >
        {children}
      </Box>
      {actions.length > 0 && (
        <>
          <Divider />
          <DialogActionButtons actions={actions} />
        </>
      )}
    </Drawer>
  );
}

/**
 * A window on wide screens, a sheet on narrow ones. It keeps its form while open: the other would draw the content
 * anew, without what was typed.
 */
export function UniversalDialog({ isWideScreen = false, ...props }: UniversalDialogProps) {
  const [isWindow, setIsWindow] = useState(isWideScreen);
  if (!props.isOpen && isWindow !== isWideScreen) setIsWindow(isWideScreen);
  return isWindow ? <WindowForm {...props} /> : <SheetForm {...props} />;
}
