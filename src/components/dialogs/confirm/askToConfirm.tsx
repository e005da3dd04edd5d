import Typography from '@mui/material/Typography';
import { useEffect } from 'react';
import { translate } from '~/i18n/translate';
import { CANCEL_BUTTON_CLICKED_REASON } from './CANCEL_BUTTON_CLICKED_REASON';
import type { ConfirmOptions } from './ConfirmOptions';
import { createPromiseDialog, type PromiseDialogProps } from './createPromiseDialog';
import type { DialogAction } from '../parts/DialogAction';
import { DialogWithActions } from '../DialogWithActions';

interface Props extends ConfirmOptions {
  title: string;
  message?: string;
  /** Aborting it closes the dialog and rejects. */
  withdrawal: AbortSignal;
}

const REMOVED_AFTER_MS = 200;
const CLOSED_REASON = 'close button clicked';

function Question({
  title,
  message,
  withdrawal,
  cancelLabel = translate.getTranslate('prompt.cancel'),
  confirmLabel = 'OK',
  disableCancel,
  canClose,
  isAlert,
  className,
  titleVariant,
  cancelUiTestId,
  confirmUiTestId,
  resolve,
  reject,
}: Props & PromiseDialogProps<void>) {
  useEffect(() => {
    const withdraw = () => reject(withdrawal.reason);
    if (withdrawal.aborted) withdraw();
    withdrawal.addEventListener('abort', withdraw);
    return () => withdrawal.removeEventListener('abort', withdraw);
  }, [withdrawal, reject]);

  const cancel: DialogAction = {
    title: cancelLabel,
    buttonVariant: 'outlined',
    uiTestId: cancelUiTestId,
    onClick: () => reject(CANCEL_BUTTON_CLICKED_REASON),
  };
  const confirm: DialogAction = {
    title: confirmLabel,
    buttonVariant: 'outlined',
    color: isAlert ? undefined : 'primary',
    isAlert,
    uiTestId: confirmUiTestId,
    onClick: () => resolve(),
  };
  return (
    <DialogWithActions
      isOpen
      modalTitle={title}
      modalTitleVariant={titleVariant}
      noWrap={false}
      className={className}
      onClose={canClose ? () => reject(CLOSED_REASON) : undefined}
      actions={disableCancel ? [confirm] : [cancel, confirm]}
    >
      {message && (
        <Typography
          variant="subtitle1"
          component="p"
          sx={{ mt: 2, color: 'text.secondary', whiteSpace: 'pre-line', overflowWrap: 'anywhere' }}
        >
          {message}
        </Typography>
      )}
    </DialogWithActions>
  );
}

export const askToConfirm = createPromiseDialog<void, Props>(Question, REMOVED_AFTER_MS);
