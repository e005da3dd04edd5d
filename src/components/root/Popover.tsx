// oxlint-disable-next-line no-restricted-imports -- here it learns to close
import KitPopover, { type PopoverProps as KitPopoverProps } from '@mui/material/Popover';
import { useCloseOnBack } from './useCloseOnBack';
import { useCloseWithPage } from './useCloseWithPage';

export interface PopoverProps extends Omit<KitPopoverProps, 'onClose'> {
  onClose: () => void;
}

/** The component library's popover, which also closes when the user steps back or leaves the page. */
export function Popover(props: PopoverProps) {
  useCloseOnBack(props.open, props.onClose);
  useCloseWithPage(props.open, props.onClose);
  return <KitPopover {...props} />;
}
