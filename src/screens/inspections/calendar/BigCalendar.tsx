import Box from '@mui/material/Box';
import { subHours } from 'date-fns';
import { type ComponentProps, useEffect, useEffectEvent, useState } from 'react';
import type { CalendarProps, DateRangeFormatFunction, Formats } from 'react-big-calendar';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { translate } from '~/i18n/translate';
import { useTexts } from '~/i18n/useTexts';
import { CalendarIcon } from '~/components/icons/icons';
import { Chip } from '~/components/menus/Chip';
import { DatePicker } from '~/components/pickers/DatePicker';
import { bigCalendarHelper } from './bigCalendarHelper';
import type { CalendarItem } from './CalendarItem';
import { calendarLocalizer } from './calendarLocalizer';
import { calendarLook } from './calendarLook';
import { VIEW_TYPE, type ViewType } from './constants';
import { DateHeaderComponent } from './DateHeaderComponent';
import { DragAndDropCalendarComponent, PlainCalendarComponent } from './DragAndDropCalendarComponent';
import { EventComponent } from './EventComponent';
import { HeaderComponent, WeekdayComponent } from './HeaderComponent';
import type { Period } from '~/entities/inspection-request/ScheduleFilters';
import { ToolbarComponent } from './ToolbarComponent';

type DragProps = Pick<
  ComponentProps<typeof DragAndDropCalendarComponent>,
  'onEventDrop' | 'onEventResize' | 'draggableAccessor' | 'resizableAccessor'
>;

export interface BigCalendarProps
  extends DragProps, Pick<CalendarProps<CalendarItem>, 'onSelectSlot' | 'onSelectEvent' | 'min' | 'max'> {
  events: CalendarItem[];
  /** Times can be selected, except in a month. */
  selectable?: boolean;
  /** The view at the beginning. */
  view?: ViewType;
  /** The calendar goes to this day when it changes. */
  appointmentDate?: Date | null;
  onChangeAppointmentDate?: (date: Date) => void;
  /** Called with what is shown, also at the beginning. */
  onSelectPeriod: (period: Period) => void;
  /** Asks for the day view. `stopSwitchingDayView` is called when it is shown. */
  isSwitchDayView?: boolean;
  stopSwitchingDayView?: () => void;
  isToolbar?: boolean;
  isMobile?: boolean;
  isDragAndDropCalendar?: boolean;
}

const SLOT_MINUTES = 15;
const SLOTS_OF_HOUR = 4;

const rangeOf =
  (pattern: string): DateRangeFormatFunction =>
  ({ start, end }, culture, dates) =>
    [start, end].map((time) => dates!.format(time, pattern, culture)).join(' - ');

const FORMATS: Formats = {
  dateFormat: 'd',
  dayFormat: 'EEEEEE, d MMMM',
  weekdayFormat: 'cccccc',
  timeGutterFormat: 'HH:mm',
  dayHeaderFormat: 'dd MMMM yyyy',
  monthHeaderFormat: 'LLLL yyyy',
  dayRangeHeaderFormat: rangeOf('dd MMMM'),
  eventTimeRangeFormat: rangeOf('HH:mm'),
  eventTimeRangeStartFormat: rangeOf('HH:mm'),
  eventTimeRangeEndFormat: rangeOf('HH:mm'),
  selectRangeFormat: rangeOf('HH:mm'),
};

const COMPONENTS = {
  toolbar: ToolbarComponent,
  event: EventComponent,
  header: HeaderComponent,
  month: { header: WeekdayComponent, dateHeader: DateHeaderComponent },
};

const VIEWS = [VIEW_TYPE.MONTH, VIEW_TYPE.WEEK, VIEW_TYPE.DAY];

const getEventProps = ({ isOwner, isEventWithoutTime }: CalendarItem) => ({
  className: `${isOwner ? 'own' : 'other'} ${isEventWithoutTime ? 'without-time' : ''}`,
});

/** Bookings by month, week or day. The user can move and resize some of them, and select a time. */
export function BigCalendar({
  events,
  selectable = false,
  view: firstView = VIEW_TYPE.WEEK,
  appointmentDate,
  onChangeAppointmentDate,
  onSelectPeriod,
  isSwitchDayView = false,
  stopSwitchingDayView,
  isToolbar = false,
  isMobile = false,
  isDragAndDropCalendar = false,
  onEventDrop,
  onEventResize,
  draggableAccessor,
  resizableAccessor,
  ...calendar
}: BigCalendarProps) {
  const text = useTexts();
  const [view, setView] = useState<ViewType>(firstView);
  const [date, setDate] = useState(() => appointmentDate ?? new Date());
  const [isPickerOpen, setIsPickerOpen] = useState(false);
  const chosenTime = appointmentDate?.getTime();

  const period = bigCalendarHelper.getPeriodByDateAndView(date, view);
  const reportPeriod = useEffectEvent(() => onSelectPeriod(period));
  useEffect(() => reportPeriod(), [period.startTime, period.endTime]);

  const followChosenDay = useEffectEvent(() => {
    if (!appointmentDate) return;
    setDate(appointmentDate);
    if (!isSwitchDayView || !stopSwitchingDayView) return;
    setView(VIEW_TYPE.DAY);
    stopSwitchingDayView();
  });
  useEffect(() => followChosenDay(), [chosenTime, isSwitchDayView]);

  const isMonth = bigCalendarHelper.isViewMonth(view);
  const settings: CalendarProps<CalendarItem> = {
    ...calendar,
    localizer: calendarLocalizer,
    culture: translate.getCurrLang(),
    events,
    date,
    view,
    views: VIEWS,
    formats: FORMATS,
    components: COMPONENTS,
    messages: {
      showMore: (count) => `+ ${text('calendarEvent.bigCalendar.event', { count })}`,
    },
    step: SLOT_MINUTES,
    timeslots: SLOTS_OF_HOUR,
    toolbar: isToolbar,
    scrollToTime: appointmentDate ? subHours(appointmentDate, 1) : calendar.min,
    selectable: selectable && !isMonth,
    showMultiDayTimes: true,
    dayLayoutAlgorithm: 'no-overlap',
    tooltipAccessor: 'title',
    eventPropGetter: getEventProps,
    onNavigate: setDate,
    onView: (next) => setView(next as ViewType),
  };

  return (
    <Box sx={calendarLook(isMobile)}>
      {isMobile && (
        <>
          <Box sx={{ flex: 'none', px: 2, pb: 1 }}>
            <Chip
              data-ui-test="monthChip"
              icon={<CalendarIcon />}
              label={DateUtils.getDateMonthAndYear(date)}
              withDeleteIcon={false}
              onClick={() => setIsPickerOpen(true)}
            />
          </Box>
          <DatePicker
            isMobile
            isOpen={isPickerOpen}
            value={date}
            minDate={DateUtils.getTimeForDate()}
            renderInput={() => null}
            onChange={(picked) => picked && onChangeAppointmentDate?.(picked)}
            onClose={() => setIsPickerOpen(false)}
          />
        </>
      )}
      {isDragAndDropCalendar ? (
        <DragAndDropCalendarComponent
          {...settings}
          // A day of a month has no room to choose a time in.
          resizable={!isMonth}
          onEventDrop={onEventDrop}
          onEventResize={onEventResize}
          draggableAccessor={draggableAccessor}
          resizableAccessor={resizableAccessor}
        />
      ) : (
        <PlainCalendarComponent {...settings} />
      )}
    </Box>
  );
}
