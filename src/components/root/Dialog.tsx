// oxlint-disable-next-line no-restricted-imports -- here it learns to close
import KitDialog, { type DialogProps as KitDialogProps } from '@mui/material/Dialog';
import { useCloseOnBack } from './useCloseOnBack';
import { useCloseWithPage } from './useCloseWithPage';

export interface DialogProps extends Omit<KitDialogProps, 'onClose'> {
  onClose?: () => void;
  /** Called by a step back and when the page changes; by default `onClose`. With null, the owner sees to both. */
  onLeave?: (() => void) | null;
  /** Called by a step back instead: what the arrow of a dialog with several levels does. */
  onBack?: () => void;
}

const ignore = () => {};

/** The component library's dialog, which also closes when the user steps back or leaves the page. */
export function Dialog({ onLeave, onBack, ...props }: DialogProps) {
  const leave = onLeave === undefined ? props.onClose : onLeave;
  const isOpen = props.open && Boolean(leave);
  useCloseOnBack(isOpen, onBack ?? leave ?? ignore);
  useCloseWithPage(isOpen, leave ?? ignore);
  return <KitDialog {...props} />;
}
