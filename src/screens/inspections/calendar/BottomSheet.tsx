import Box from '@mui/material/Box';
import { motion } from 'motion/react';
import { type ReactNode, type TouchEvent, useEffect, useRef, useState } from 'react';
import { ANIMATION_CONST } from '~/components/theme/ANIMATION_CONST';
import { CORNER_RADIUS } from '~/components/theme/CORNER_RADIUS';
import { useSize } from '~/components/theme/useSize';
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

const KEPT_IN_PLACE = { top: 0, bottom: 0 };

/** A sheet over the lower part of its parent, which the user drags to another height. */
export function BottomSheet({ state, height, indent, onDrag, children }: Props) {
  const sheet = useRef<HTMLDivElement>(null);
  const [content, setContent] = useState<HTMLElement | null>(null);
  const contentHeight = useSize(content)?.height;
  const isFull = state === SHEET_STATE.FULL_OPENED;
  /** Where a finger has touched the fully opened sheet, which it may only want to scroll. */
  const touch = useRef<{ y: number; isAtTop: boolean }>(undefined);

  useEffect(() => {
    if (!isFull) sheet.current?.scrollTo(0, 0);
  }, [isFull, contentHeight]);

  const isAtTop = () => !sheet.current?.scrollTop;
  const onTouchStart = ({ touches }: TouchEvent) =>
    void (touch.current = { y: touches[0]!.clientY, isAtTop: isAtTop() });
  const onTouchEnd = ({ changedTouches }: TouchEvent) => {
    const begin = touch.current;
    if (begin) onDrag(changedTouches[0]!.clientY - begin.y, begin.isAtTop && isAtTop());
  };

  return (
    <motion.div
      ref={sheet}
      data-ui-test="bottomSheet"
      data-state={state}
      initial={false}
      animate={{ height }}
      {...ANIMATION_CONST}
      // A fully opened sheet scrolls, which the browser would not do beside a drag.
      {...(isFull
        ? { onTouchStart, onTouchEnd }
        : {
            drag: 'y',
            dragConstraints: KEPT_IN_PLACE,
            dragElastic: 0.2,
            onDragEnd: (_, { offset }) => onDrag(offset.y, true),
          })}
      style={{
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
          <Box sx={{ display: 'grid', placeItems: 'center', height: 16 }}>
            <Box sx={{ width: 64, height: 4, borderRadius: 1, bgcolor: 'grey.400' }} />
          </Box>
        )}
        {children}
      </Box>
    </motion.div>
  );
}
