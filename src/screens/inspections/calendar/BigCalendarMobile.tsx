import Box from '@mui/material/Box';
import { type ReactNode, useRef, useState } from 'react';
import { IndentSize } from '~/components/theme/sizes/IndentSize';
import { useSize } from '~/components/theme/sizes/useSize';
import { BigCalendar, type BigCalendarProps } from './BigCalendar';
import { bigCalendarHelper } from './bigCalendarHelper';
import { BottomSheet } from './BottomSheet';
import { HEADER_HEIGHT, VIEW_TYPE } from './constants';
import { moveSheet, SHEET_STATE, type SheetState } from './moveSheet';

interface Props extends Pick<
  BigCalendarProps,
  | 'events'
  | 'selectable'
  | 'onSelectPeriod'
  | 'appointmentDate'
  | 'onChangeAppointmentDate'
  | 'onEventDrop'
  | 'onEventResize'
> {
  handleSelectSlot: BigCalendarProps['onSelectSlot'];
  minCurrentDate: Date;
  maxCurrentDate: Date;
  /** What the sheet holds. */
  drawerContent: ReactNode;
  /** The fully opened sheet covers the title. */
  onShowDialogTitle: (isShown: boolean) => void;
  isMobileScreen: boolean;
}

/** The heights of the sheet without its indents, px. */
const HALF_OPENED_PX = 358;
const CLOSED_PX = 36;

/** One day on a narrow screen, under a sheet that can be pulled over it. */
export function BigCalendarMobile({
  handleSelectSlot,
  minCurrentDate,
  maxCurrentDate,
  drawerContent,
  onShowDialogTitle,
  isMobileScreen,
  ...calendar
}: Props) {
  const [area, setArea] = useState<HTMLElement | null>(null);
  const [state, setState] = useState<SheetState>(SHEET_STATE.HALF_OPENED);
  /** The calendar also scrolls by itself, to the time of the inspection. */
  const isTouched = useRef(false);
  const height = useSize(area)?.height ?? 0;
  const indent = isMobileScreen ? IndentSize.Small : IndentSize.Medium;
  const sheetHeights = {
    [SHEET_STATE.FULL_OPENED]: height,
    [SHEET_STATE.HALF_OPENED]: HALF_OPENED_PX + 2 * indent,
    [SHEET_STATE.CLOSED]: CLOSED_PX + indent,
  };
  const coveredHeight = (state === SHEET_STATE.CLOSED ? CLOSED_PX : HALF_OPENED_PX) + indent;

  function onDrag(offset: number, isScrolledToTop: boolean): void {
    const next = moveSheet(state, offset, isScrolledToTop);
    setState(next);
    const wasFull = state === SHEET_STATE.FULL_OPENED;
    const isFull = next === SHEET_STATE.FULL_OPENED;
    if (wasFull !== isFull) onShowDialogTitle(!isFull);
  }

  return (
    <Box ref={setArea} sx={{ position: 'relative', flex: 1, minHeight: 0, overflow: 'hidden' }}>
      {height > 0 && (
        <>
          <Box
            sx={{ mt: `${HEADER_HEIGHT}px` }}
            style={{ height: height - HEADER_HEIGHT - coveredHeight }}
            onPointerDownCapture={() => (isTouched.current = true)}
            onWheelCapture={() => (isTouched.current = true)}
            onScrollCapture={() => {
              if (isTouched.current && state === SHEET_STATE.HALF_OPENED) setState(SHEET_STATE.CLOSED);
            }}
          >
            <BigCalendar
              {...calendar}
              view={VIEW_TYPE.DAY}
              isMobile
              isDragAndDropCalendar
              onSelectSlot={handleSelectSlot}
              min={minCurrentDate}
              max={maxCurrentDate}
              draggableAccessor={bigCalendarHelper.isOwnerEvent}
              resizableAccessor={bigCalendarHelper.isOwnerEvent}
            />
          </Box>
          <BottomSheet state={state} height={sheetHeights[state]} indent={indent} onDrag={onDrag}>
            {drawerContent}
          </BottomSheet>
        </>
      )}
    </Box>
  );
}
