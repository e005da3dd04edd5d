import ChevronLeft from '@mui/icons-material/ChevronLeft';
import ChevronRight from '@mui/icons-material/ChevronRight';
import Box from '@mui/material/Box';
import Divider from '@mui/material/Divider';
import Typography from '@mui/material/Typography';
import { DateCalendar } from '@mui/x-date-pickers/DateCalendar';
import { format } from 'date-fns';
import { LOCALE } from '~/i18n/LOCALE';
import { translate } from '~/i18n/translate';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';
import { DateText, type DateValue } from './DateText';

export interface CalendarProps {
  value: Date | null;
  /** `isDay` is false for an intermediate choice, such as that of a year. */
  onChange: (date: Date, isDay: boolean) => void;
  minDate?: DateValue;
  maxDate?: DateValue;
}

const ARROWS = { leftArrowIcon: ChevronLeft, rightArrowIcon: ChevronRight };
const ARROW_BUTTONS = {
  previousIconButton: { 'data-ui-test': 'prevMonthButton' } as object,
  nextIconButton: { 'data-ui-test': 'nextMonthButton' } as object,
};

/** Day cells large enough for a finger, with room for six weeks. */
const ROOMY = {
  height: 364,
  maxHeight: 'none',
  '& .MuiPickerDay-root': { '--PickerDay-size': '44px', '--PickerDay-horizontalMargin': '0px', fontSize: 14 },
  '& .MuiDayCalendar-weekContainer': { m: 0 },
  '& .MuiDayCalendar-weekDayLabel': { width: 44, height: 32, m: 0 },
  '& .MuiDayCalendar-slideTransition': { minHeight: 264 },
  '& .MuiPickersCalendarHeader-labelContainer': { ml: 0, minHeight: 44, textTransform: 'capitalize' },
  '& .MuiPickersArrowSwitcher-spacer': { width: 28 },
  '& .MuiYearCalendar-root': { rowGap: 0.5, maxHeight: 304 },
  '& .MuiYearCalendar-button': { height: 44, borderRadius: CORNER_RADIUS.SMALL, typography: 'body1' },
};

/** A month view for picking a day, under a heading that shows the chosen day. */
export function Calendar({ value, onChange, minDate, maxDate }: CalendarProps) {
  const locale = LOCALE[translate.getCurrLang() ?? 'en'];
  return (
    <>
      {value && (
        <>
          <Box sx={{ flex: 'none', height: 100, px: 3, pt: 2.25, color: 'text.secondary' }}>
            <Typography variant="subtitle1" component="div">
              {format(value, 'yyyy', { locale })}
            </Typography>
            <Typography variant="h4" component="div" sx={{ fontWeight: 500 }}>
              {format(value, 'cccccc d MMM', { locale })}
            </Typography>
          </Box>
          <Divider />
        </>
      )}
      <DateCalendar
        autoFocus
        value={value}
        onChange={(date, _, view) => date && onChange(date, view === 'day')}
        minDate={DateText.toDate(minDate) ?? undefined}
        maxDate={DateText.toDate(maxDate) ?? undefined}
        dayOfWeekFormatter={(day) => format(day, 'cccccc', { locale })}
        slots={ARROWS}
        slotProps={ARROW_BUTTONS}
        sx={{ ...ROOMY, flex: 'none' }}
      />
    </>
  );
}
