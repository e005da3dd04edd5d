// oxlint-disable-next-line no-restricted-imports -- here it learns to close
import KitDialog, { type DialogProps as KitDialogProps } from '@mui/material/Dialog';
import { useCloseOnBack } from './useCloseOnBack';
import { useCloseWithPage } from './useCloseWithPage';

export interface DialogProps extends Omit<KitDialogProps, 'onClose'> {
  onClose?: () => void;
  /** Called by a step back and when the page changes. By default this is `onClose`. A dialog with null sees to both itself. */
  onLeave?: (() => void) | null;
}

const ignore = () => {};

/** The component library's dialog, which also closes when the user steps back or leaves the page. */
export function Dialog({ onLeave, ...props }: DialogProps) {
  const leave = onLeave === undefined ? props.onClose : onLeave;
  const isOpen = props.open && Boolean(leave);
  useCloseOnBack(isOpen, leave ?? ignore);
  useCloseWithPage(isOpen, leave ?? ignore);
  return <KitDialog {...props} />;
}
