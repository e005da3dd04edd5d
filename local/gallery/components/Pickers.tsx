/*
 * Shows date, time and range pickers as controlled fields, each editable one with a state of its
 * own, so a change in one leaves the others alone. The read-only and disabled pickers get a
 * constant and no onChange.
 */
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DatePicker } from '~/components/pickers/DatePicker';
import { DateRangePickerField } from '~/components/pickers/DateRangePickerField';
import type { DatePair } from '~/components/pickers/RangeCalendar';
import { TimePicker } from '~/components/pickers/TimePicker';
import { getScreenType } from '~/components/root/getScreenType';
import { t } from '../t';
import { Columns } from './Columns';

/**
 * Months count from zero, so the 2 means March. The time is 9:05 in the browser's own zone, which
 * gives the time picker something to show.
 */
const DAY = new Date(2026, 2, 12, 9, 5);

export const Pickers = observer(() => {
  const [date, setDate] = useState<Date | null>(DAY);
  // Starts as null so that the placeholder has a case to appear in; this is the one picker with
  // canSaveEmpty.
  const [optional, setOptional] = useState<Date | null>(null);
  // The state is a whole Date and not just hours and minutes, so it carries a day as well.
  const [time, setTime] = useState(DAY);
  const [range, setRange] = useState<DatePair>([DAY, new Date(2026, 2, 20)]);
  // Read within the observer's render, so that observables behind it are tracked, and handed to
  // both editable date pickers.
  const { isMobileScreen } = getScreenType();
  return (
    <Columns>
      <DatePicker
        label={t('Дата проверки', 'Inspection date')}
        value={date}
        onChange={setDate}
        isMobile={isMobileScreen}
      />
      <DatePicker
        label={t('Устранить до', 'Mend by')}
        placeholder={t('Без срока', 'No deadline')}
        value={optional}
        onChange={setOptional}
        canSaveEmpty
        isMobile={isMobileScreen}
      />
      <TimePicker label={t('Время проверки', 'Inspection time')} value={time} onChange={setTime} />
      <DateRangePickerField startText={t('С', 'From')} endText={t('По', 'Until')} value={range} onChange={setRange} />
      <DatePicker label={t('Создано', 'Created')} value={DAY} readOnly />
      <DatePicker label={t('Принято', 'Accepted')} value={DAY} disabled />
    </Columns>
  );
});
