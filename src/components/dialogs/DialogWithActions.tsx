import { Dialog, type DialogProps } from '../root/Dialog';
import DialogContent, { type DialogContentProps } from '@mui/material/DialogContent';
import type { TypographyProps } from '@mui/material/Typography';
import type { ReactNode } from 'react';
import { BackAppBar } from './parts/BackAppBar';
import { CloseButton } from './parts/CloseButton';
import type { DialogAction } from './parts/DialogAction';
import { DialogActionButtons, type DialogActionButtonsProps } from './parts/DialogActionButtons';
import { DialogTitleBar } from './parts/DialogTitleBar';

export interface DialogWithActionsProps {
  isOpen: boolean;
  modalTitle?: ReactNode;
  modalTitleVariant?: TypographyProps['variant'];
  noWrap?: boolean;
  fullScreen?: boolean;
  scrollType?: DialogProps['scroll'];
  onClose?: () => void;
  /** Without the close button, the backdrop and Escape close the dialog. */
  hideCloseButton?: boolean;
  hideCloseOnFullscreen?: boolean;
  onBackClick?: () => void;
  canBackClick?: boolean;
  hideBackOnWindowed?: boolean;
  headerCustomButtons?: readonly ReactNode[];
  headerClassName?: string;
  actions?: readonly DialogAction[];
  dialogActionsProps?: Partial<DialogActionButtonsProps>;
  dialogContentProps?: DialogContentProps;
  className?: string;
  classes?: DialogProps['classes'];
  children?: ReactNode;
}

/** A dialog that by default closes only by its buttons, so that a stray click loses no input. */
export const DialogWithActions = ({
  isOpen,
  modalTitle,
  modalTitleVariant,
  noWrap,
  fullScreen = false,
  scrollType,
  onClose,
  hideCloseButton = false,
  hideCloseOnFullscreen = false,
  onBackClick,
  canBackClick,
  hideBackOnWindowed,
  headerCustomButtons,
  headerClassName,
  actions = [],
  dialogActionsProps,
  dialogContentProps,
  className,
  classes,
  children,
}: DialogWithActionsProps) => (
  <Dialog
    open={isOpen}
    onClose={hideCloseButton ? onClose : undefined}
    onLeave={onClose ?? onBackClick ?? null}
    fullScreen={fullScreen}
    scroll={scrollType}
    className={className}
    classes={classes}
    slotProps={{
      paper: {
        // The component library labels a dialog only by its windowed header.
        'aria-label': fullScreen && typeof modalTitle === 'string' ? modalTitle : undefined,
        sx: classes?.paper ? undefined : { bgcolor: 'grey.100' },
      },
    }}
  >
    {fullScreen ? (
      <BackAppBar
        color="default"
        title={modalTitle}
        onBackClick={onBackClick}
        canBackClick={canBackClick}
        hideBackButton={hideBackOnWindowed}
      >
        {onClose && !hideCloseOnFullscreen && <CloseButton onClick={onClose} />}
      </BackAppBar>
    ) : (
      <DialogTitleBar
        title={modalTitle}
        titleVariant={modalTitleVariant}
        noWrap={noWrap}
        onBackClick={onBackClick}
        canBackClick={canBackClick}
        hideBackButton={hideBackOnWindowed}
        customButtons={headerCustomButtons}
        onClose={hideCloseButton ? undefined : onClose}
        className={headerClassName}
      />
    )}
    <DialogContent {...dialogContentProps}>{children}</DialogContent>
    {actions.length > 0 && <DialogActionButtons actions={actions} {...dialogActionsProps} />}
  </Dialog>
);
