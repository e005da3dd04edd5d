import Box from '@mui/material/Box';
// oxlint-disable-next-line no-restricted-imports -- here it learns to close
import SwipeableDrawer, { type SwipeableDrawerProps } from '@mui/material/SwipeableDrawer';
import { type CSSProperties, type ReactNode, type Ref, useEffect, useEffectEvent, useId, useState } from 'react';
import { Helper } from '~/kernel/Helper';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';
import { useCloseOnBack } from './useCloseOnBack';
import { useCloseWithPage } from './useCloseWithPage';

export interface DrawerProps {
  isOpen: boolean;
  onClose?: () => void;
  /** Called by a step back instead of `onClose`. */
  onBack?: () => void;
  /** Opens the sheet by a swipe from the edge; without it only `isOpen` does. */
  onOpen?: () => void;
  anchor?: SwipeableDrawerProps['anchor'];
  height?: CSSProperties['height'];
  withDragBar?: boolean;
  /** The accessible name of the sheet. */
  label?: string;
  className?: string;
  ref?: Ref<HTMLDivElement>;
  children?: ReactNode;
}

const SLIDE_BACK = { transition: 'transform 200ms', transform: 'none' };

const ignore = () => {};

/** A sheet that rises from the edge of the window and is swiped away. */
export const Drawer = ({
  isOpen,
  onClose = ignore,
  onBack,
  onOpen,
  anchor = 'bottom',
  height,
  withDragBar = anchor === 'bottom',
  label,
  className,
  ref,
  children,
}: DrawerProps) => {
  useCloseOnBack(isOpen, onBack ?? onClose);
  useCloseWithPage(isOpen, onClose);

  // The library keeps the sheet's `ref` for itself.
  const id = useId();
  const [swipes, setSwipes] = useState(0);
  const slideBack = useEffectEvent(() => {
    if (isOpen) Object.assign(document.getElementById(id)!.style, SLIDE_BACK);
  });
  // The library leaves the sheet where the finger has let go. It has to return if the user is asked.
  useEffect(() => {
    if (swipes) slideBack();
  }, [swipes]);
  const close: SwipeableDrawerProps['onClose'] = ({ type }) => {
    onClose();
    if (type === 'touchend') setSwipes(swipes + 1);
  };

  return (
    <SwipeableDrawer
      anchor={anchor}
      open={isOpen}
      onClose={close}
      onOpen={onOpen ?? ignore}
      disableSwipeToOpen={!onOpen}
      disableDiscovery={Helper.isIOS}
      disableBackdropTransition={!Helper.isIOS}
      // The library puts sheets below dialogs, but these are opened from dialogs too.
      sx={{ zIndex: 'modal' }}
      // Only a sheet that can be opened by a swipe has to stay mounted while closed.
      ModalProps={{ keepMounted: Boolean(onOpen) }}
      slotProps={{
        paper: {
          id,
          role: 'dialog',
          'aria-modal': true,
          'aria-label': label,
          className,
          sx: {
            display: 'flex',
            flexDirection: 'column',
            height,
            maxHeight: anchor === 'bottom' ? 'calc(100dvh - 56px)' : undefined,
            pb: 'env(safe-area-inset-bottom)',
            ...(anchor === 'bottom' && { borderRadius: `${CORNER_RADIUS.LARGE} ${CORNER_RADIUS.LARGE} 0 0` }),
            bgcolor: 'background.default',
          },
        },
      }}
    >
      {withDragBar && (
        <Box sx={{ flex: 'none', width: 64, height: 4, my: 1, mx: 'auto', borderRadius: 1, bgcolor: 'grey.400' }} />
      )}
      <Box ref={ref} sx={{ display: 'flex', flex: 1, flexDirection: 'column', minHeight: 0, overflowY: 'auto' }}>
        {children}
      </Box>
    </SwipeableDrawer>
  );
};
