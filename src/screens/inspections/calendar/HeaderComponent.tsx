import Box from '@mui/material/Box';
import { isToday } from 'date-fns';
import type { HeaderProps } from 'react-big-calendar';
import { useTexts } from '~/i18n/useTexts';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';

/** The name of a day, above its column. */
export function HeaderComponent({ date, label }: Pick<HeaderProps, 'date' | 'label'>) {
  const text = useTexts();
  if (!isToday(date)) return <WeekdayComponent label={label} />;
  return (
    <Box
      component="span"
      sx={{ px: 1, py: 0.5, borderRadius: CORNER_RADIUS.SMALL, bgcolor: 'primary.50', color: 'primary.dark' }}
    >
      {text('calendarEvent.bigCalendar.today')}
    </Box>
  );
}

/** A month has several days under each weekday. */
export const WeekdayComponent = ({ label }: Pick<HeaderProps, 'label'>) => (
  <Box component="span" sx={{ display: 'inline-block', '&::first-letter': { textTransform: 'uppercase' } }}>
    {label}
  </Box>
);
