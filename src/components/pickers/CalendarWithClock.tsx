import Box from '@mui/material/Box';
import Tab from '@mui/material/Tab';
import Tabs from '@mui/material/Tabs';
import { useState } from 'react';
import { translate } from '~/i18n/translate';
import { useTexts } from '~/i18n/useTexts';
import { CalendarIcon, ClockIcon } from '../icons/icons';
import { Calendar, type CalendarProps } from './Calendar';
import { Clock } from './Clock';
import { SIDE_BY_SIDE } from './PickerFrame';

/** A month view and then a dial, for a day and its time. */
export function CalendarWithClock({ value, onChange, ...limits }: CalendarProps) {
  const t = useTexts();
  const [isClock, setIsClock] = useState(false);

  function chooseDay(date: Date, isDay: boolean): void {
    onChange(date, false);
    if (isDay) setIsClock(true);
  }

  return (
    <div>
      <Tabs
        variant="fullWidth"
        textColor="inherit"
        value={isClock}
        onChange={(_, next: boolean) => setIsClock(next)}
        sx={{ p: 1, pb: 0 }}
      >
        <Tab value={false} icon={<CalendarIcon />} aria-label={translate.getTranslate('controls.calendar')} />
        <Tab value icon={<ClockIcon />} aria-label={t('common.chooseTime')} />
      </Tabs>
      {isClock ? (
        <Box sx={SIDE_BY_SIDE}>
          <Clock value={value} onChange={(time) => onChange(time, false)} />
        </Box>
      ) : (
        <Calendar value={value} onChange={chooseDay} {...limits} />
      )}
    </div>
  );
}
