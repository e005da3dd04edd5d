import type { Theme } from '@mui/material/styles';
import { HEADER_HEIGHT } from './constants';

const HOUR_PX = 132;
const LOWEST_ITEM_PX = 24;

/** The look of the library's elements, which it names by classes. */
export const calendarLook =
  (isMobile: boolean) =>
  ({ palette }: Theme) => ({
    display: 'flex',
    flexDirection: 'column',
    height: '100%',
    minHeight: 0,
    bgcolor: 'background.paper',
    '& .rbc-calendar': { flex: 1, minHeight: 0 },
    '& .rbc-time-view, & .rbc-month-view': { border: 0 },
    '& .rbc-time-header, & .rbc-month-header': {
      display: isMobile ? 'none' : undefined,
      minHeight: HEADER_HEIGHT,
      typography: 'body2',
    },
    '& .rbc-header': {
      display: 'grid',
      placeItems: 'center',
      minHeight: HEADER_HEIGHT,
      border: 0,
      typography: 'body2',
      whiteSpace: 'normal',
    },
    // The header of a single day would be empty: the title names the day.
    '& .rbc-time-header:has(.rbc-time-header-cell-single-day)': { display: 'none' },
    '& .rbc-button-link': { font: 'inherit' },
    '& .rbc-time-header-content': { border: 0 },
    // Bookings have times, none fills a day.
    '& .rbc-allday-cell': { display: 'none' },
    '& .rbc-today': { bgcolor: 'transparent' },
    '& .rbc-off-range-bg': { bgcolor: palette.grey[50] },
    '& .rbc-time-content': { borderTop: 1, borderColor: 'divider' },
    '& .rbc-time-content > * + * > *, & .rbc-timeslot-group, & .rbc-day-bg, & .rbc-month-row': {
      borderColor: 'divider',
    },
    '& .rbc-time-slot': { border: 0 },
    '& .rbc-timeslot-group': { minHeight: HOUR_PX },
    '& .rbc-time-gutter, & .rbc-time-header-gutter': { width: isMobile ? 32 : 72, minWidth: isMobile ? 32 : 72 },
    '& .rbc-time-gutter .rbc-label': {
      display: 'block',
      p: 0,
      pt: 0.5,
      typography: 'caption',
      ...(isMobile && { fontSize: 10 }),
      textAlign: 'center',
      color: 'text.secondary',
    },
    '& .rbc-current-time-indicator': { display: 'none' },
    '& .rbc-day-slot .rbc-events-container': { mr: 0 },
    '& .rbc-event.rbc-event': {
      minHeight: LOWEST_ITEM_PX,
      px: 0.5,
      py: 0,
      border: `2px solid ${palette.common.white}`,
      borderRadius: '7px',
      outline: 0,
      boxShadow: 'none',
      '&.own': { bgcolor: palette.primary[100], cursor: 'move' },
      '&.other': { bgcolor: palette.info[50], cursor: 'default' },
      '&:focus-visible': { outline: `2px solid ${palette.primary.main}` },
    },
    '& .rbc-event-label': { typography: 'caption', overflow: 'visible', width: '100%', lineHeight: '20px' },
    '& .own .rbc-event-label': { color: 'primary.dark' },
    '& .other .rbc-event-label': { color: 'info.dark' },
    '& .without-time .rbc-event-label': { display: 'none' },
    '& .rbc-event-content': { minHeight: 0 },
    '& .rbc-addons-dnd-resize-ns-icon': { borderColor: palette.primary.main },
    '& .rbc-slot-selection': { bgcolor: palette.primary[100], color: palette.primary.dark, typography: 'caption' },
    '& .rbc-month-view .rbc-event.rbc-event': { minHeight: 0, px: 0.5, border: 0 },
    '& .rbc-month-view .title': { display: 'block', typography: 'caption', whiteSpace: 'nowrap' },
    '& .rbc-date-cell': { p: 0.5, textAlign: 'center' },
    '& .rbc-show-more': { color: 'primary.dark', bgcolor: 'transparent', typography: 'caption' },
  });
