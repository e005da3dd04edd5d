import type { TypographyProps } from '@mui/material/Typography';

export interface ConfirmOptions {
  cancelLabel?: string;
  confirmLabel?: string;
  disableCancel?: boolean;
  /** Has a close button, for a question whose two answers both do something. */
  canClose?: boolean;
  /** For what destroys something. */
  isAlert?: boolean;
  className?: string;
  titleVariant?: TypographyProps['variant'];
  cancelUiTestId?: string;
  confirmUiTestId?: string;
}
