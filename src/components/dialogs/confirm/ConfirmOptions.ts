import type { TypographyProps } from '@mui/material/Typography';

export interface ConfirmOptions {
  cancelLabel?: string;
  confirmLabel?: string;
  disableCancel?: boolean;
  /** Adds a close button, for a question whose two answers both do something. */
  canClose?: boolean;
  /** Styles the confirm button for a destructive action. */
  isAlert?: boolean;
  className?: string;
  titleVariant?: TypographyProps['variant'];
  cancelUiTestId?: string;
  confirmUiTestId?: string;
}
