import type { ButtonProps } from '@mui/material/Button';

export interface DialogAction {
  title: string;
  onClick?: () => void;
  color?: ButtonProps['color'];
  buttonVariant?: ButtonProps['variant'];
  disabled?: boolean;
  fullWidth?: boolean;
  size?: ButtonProps['size'];
  className?: string;
  style?: ButtonProps['style'];
  /** Styles the button for a destructive action. */
  isAlert?: boolean;
  uiTestId?: string;
  /** Shown on wide screens. */
  tooltip?: { title: string; hotKey?: string };
}
