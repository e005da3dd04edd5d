import Box from '@mui/material/Box';
import ClickAwayListener from '@mui/material/ClickAwayListener';
import Paper from '@mui/material/Paper';
import type { PopoverPosition } from '@mui/material/Popover';
import { Popover, type PopoverProps } from '../root/Popover';
import Popper, { type PopperPlacementType } from '@mui/material/Popper';
import FocusTrap from '@mui/material/Unstable_TrapFocus';
import { mergeSlotProps } from '@mui/material/utils';
import type { KeyboardEvent, ReactNode, SyntheticEvent } from 'react';
import { Drawer, type DrawerProps } from '../root/Drawer';
import { useCloseOnBack } from '../root/useCloseOnBack';
import { useCloseWithPage } from '../root/useCloseWithPage';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';

export interface AdaptiveMenuProps {
  /** A popper leaves the page usable, a popover covers it. Anything else is a sheet. */
  variant: 'popper' | 'popover' | 'drawer' | (string & {});
  isOpen: boolean;
  onClose: () => void;
  /** Lets a swipe from the edge open the sheet. */
  onOpen?: () => void;
  /** The accessible name of the menu. */
  label?: string;
  anchorEl?: Element | null;
  /** Anchors the popover at a point instead of `anchorEl`. */
  anchorPosition?: PopoverPosition;
  popperPlacement?: PopperPlacementType;
  /** Keeps the popper inside its owner's part of the page. */
  disablePortal?: boolean;
  popoverProps?: Partial<PopoverProps>;
  drawerAnchor?: DrawerProps['anchor'];
  children?: ReactNode;
}

const ELEVATION = 8;
/** The shadow alone doesn't separate a white menu from a white card. */
const EDGE = { border: 1, borderColor: 'grey.200', borderRadius: CORNER_RADIUS.MEDIUM };
/** The popper takes the focus before it is positioned. Unless it is fixed, that scrolls the page to the top. */
const POPPER = { strategy: 'fixed' as const };
const KEPT_INSIDE = [{ name: 'preventOverflow', options: { padding: 8, altAxis: true } }];

const stop = (event: SyntheticEvent) => event.stopPropagation();

function PopperFrame({
  isOpen,
  onClose,
  label,
  anchorEl,
  popperPlacement,
  disablePortal,
  children,
}: AdaptiveMenuProps) {
  useCloseOnBack(isOpen, onClose);
  useCloseWithPage(isOpen, onClose);
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== 'Escape') return;
    event.stopPropagation();
    onClose();
  };
  return (
    <Popper
      open={isOpen}
      anchorEl={anchorEl}
      placement={popperPlacement}
      disablePortal={disablePortal}
      popperOptions={POPPER}
      modifiers={KEPT_INSIDE}
      role="presentation"
      sx={{ zIndex: 'modal' }}
    >
      {/* Closes on pointer down, not on click: the buttons of other menus stop their click events. */}
      <ClickAwayListener
        mouseEvent="onPointerDown"
        touchEvent={false}
        disableReactTree
        onClickAway={({ target }) => anchorEl?.contains(target as Node) || onClose()}
      >
        <div>
          <FocusTrap open>
            <Paper
              elevation={ELEVATION}
              role="dialog"
              aria-label={label}
              tabIndex={-1}
              onKeyDown={onKeyDown}
              sx={{ maxHeight: 'calc(100dvh - 16px)', overflowY: 'auto', outline: 0, ...EDGE }}
            >
              {children}
            </Paper>
          </FocusTrap>
        </div>
      </ClickAwayListener>
    </Popper>
  );
}

const PopoverFrame = ({
  isOpen,
  onClose,
  label,
  anchorEl,
  anchorPosition,
  popoverProps,
  children,
}: AdaptiveMenuProps) => (
  <Popover
    elevation={ELEVATION}
    anchorEl={anchorEl}
    anchorPosition={anchorPosition}
    anchorReference={anchorPosition ? 'anchorPosition' : 'anchorEl'}
    {...popoverProps}
    slotProps={{
      ...popoverProps?.slotProps,
      paper: mergeSlotProps(popoverProps?.slotProps?.paper, {
        role: 'dialog',
        'aria-label': label,
        sx: EDGE,
      }),
    }}
    open={isOpen}
    onClose={onClose}
  >
    {children}
  </Popover>
);

const DrawerFrame = ({ isOpen, onClose, onOpen, label, drawerAnchor, children }: AdaptiveMenuProps) => (
  <Drawer isOpen={isOpen} onClose={onClose} onOpen={onOpen} label={label} anchor={drawerAnchor}>
    {children}
  </Drawer>
);

/** The frame of every menu: a popper or popover beside its anchor, or a sheet from the edge of the window. */
export function AdaptiveMenu(props: AdaptiveMenuProps) {
  const Frame = props.variant === 'popper' ? PopperFrame : props.variant === 'popover' ? PopoverFrame : DrawerFrame;
  return (
    // React events bubble through portals, and the card that owns the menu must not receive them.
    <Box component="span" sx={{ display: 'contents' }} onClick={stop} onDoubleClick={stop} onMouseDown={stop}>
      <Frame {...props} />
    </Box>
  );
}
