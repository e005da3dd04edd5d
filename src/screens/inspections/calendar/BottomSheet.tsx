import Box from '@mui/material/Box';
import { animate, motion, useMotionValue } from 'motion/react';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { ANIMATION_CONST } from '~/components/theme/ANIMATION_CONST';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { useSize } from '~/components/theme/sizes/useSize';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';
import { SHEET_STATE, type SheetState } from './moveSheet';

interface Props {
  state: SheetState;
  /** In pixels, like `indent`. */
  height: number;
  indent: number;
  /** Called after a drag. `offset` is how far down it went. */
  onDrag: (offset: number, isScrolledToTop: boolean) => void;
  children?: ReactNode;
}

const TAP_PX = 10;
/** How far the sheet follows a finger before it springs to its new height. */
const FOLLOWED_PART = 0.2;

/** A sheet over the lower part of its parent, which the user drags to another height. */
export function BottomSheet({ state, height, indent, onDrag, children }: Props) {
  const sheet = useRef<HTMLDivElement>(null);
  const [content, setContent] = useState<HTMLElement | null>(null);
  const contentHeight = useSize(content)?.height;
  const isFull = state === SHEET_STATE.FULL_OPENED;
  const press = useRef<{ y: number; isAtTop: boolean }>(undefined);
  const shift = useMotionValue(0);

  useEffect(() => {
    if (!isFull) sheet.current?.scrollTo(0, 0);
  }, [isFull, contentHeight]);

  const isAtTop = () => !sheet.current?.scrollTop;
  const begin = (y: number) => void (press.current = { y, isAtTop: isAtTop() });
  const offsetOf = (y: number) => y - (press.current?.y ?? y);
  const end = (y: number) => {
    void animate(shift, 0, ANIMATION_CONST.transition);
    // A tap is never quite still.
    if (Math.abs(offsetOf(y)) > TAP_PX) onDrag(offsetOf(y), Boolean(press.current?.isAtTop) && isAtTop());
  };

  return (
    <motion.div
      ref={sheet}
      data-ui-test="bottomSheet"
      data-state={state}
      initial={false}
      animate={{ height }}
      {...ANIMATION_CONST}
      // Touch events and no pointer events: the browser cancels those when it takes the gesture for scrolling.
      onTouchStart={({ touches }) => begin(touches[0]!.clientY)}
      onTouchMove={({ touches }) => isFull || shift.set(offsetOf(touches[0]!.clientY) * FOLLOWED_PART)}
      onTouchEnd={({ changedTouches }) => end(changedTouches[0]!.clientY)}
      // On a busy phone the browser may end the touch by itself.
      onTouchCancel={({ changedTouches }) => end(changedTouches[0]!.clientY)}
      onMouseDown={({ clientY }) => begin(clientY)}
      // In a field the mouse selects text.
      onMouseUp={({ clientY, target }) => target instanceof HTMLInputElement || end(clientY)}
      style={{
        y: shift,
        position: 'absolute',
        right: 0,
        bottom: 0,
        left: 0,
        zIndex: Z_INDEX_CONST.STICKY,
        overflowY: isFull ? 'auto' : 'hidden',
        overscrollBehavior: 'contain',
      }}
    >
      <Box
        ref={setContent}
        sx={{
          minHeight: '100%',
          touchAction: isFull ? undefined : 'none',
          px: `${indent}px`,
          pb: `${indent}px`,
          pt: isFull ? `${indent}px` : 0,
          borderTop: 1,
          borderColor: 'divider',
          borderRadius: isFull ? 0 : `${CORNER_RADIUS.LARGE} ${CORNER_RADIUS.LARGE} 0 0`,
          bgcolor: 'background.default',
        }}
      >
        {!isFull && (
          // Without `:active`, browsers would give the touch to the booking above.
          <Box sx={{ display: 'grid', placeItems: 'center', height: 16, '&:active > *': { bgcolor: 'grey.600' } }}>
            <Box sx={{ width: 64, height: 4, borderRadius: 1, bgcolor: 'grey.400' }} />
          </Box>
        )}
        {children}
      </Box>
    </motion.div>
  );
}
