import type { TypographyProps } from '@mui/material/Typography';

export interface ConfirmOptions {
  cancelLabel?: string;
  confirmLabel?: string;
  disableCancel?: boolean;
  /** For what destroys something. */
  isAlert?: boolean;
  className?: string;
  titleVariant?: TypographyProps['variant'];
  cancelUiTestId?: string;
  confirmUiTestId?: string;
}
