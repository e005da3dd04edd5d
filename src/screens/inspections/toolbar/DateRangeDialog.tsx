import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import { useState } from 'react';
import { format } from 'date-fns';
import { LOCALE } from '~/i18n/LOCALE';
import { translate } from '~/i18n/translate';
import { useTexts } from '~/i18n/useTexts';
import { PickerFrame } from '~/components/pickers/PickerFrame';
import { type DatePair, RangeCalendar } from '~/components/pickers/RangeCalendar';

interface Props {
  values: DatePair;
  onChange: (dates: DatePair) => void;
  onClose: () => void;
}

/** A first and a last day. */
export function DateRangeDialog({ values, onChange, onClose }: Props) {
  const text = useTexts();
  const [dates, setDates] = useState(values);
  const [start, end] = dates;
  const locale = LOCALE[translate.getCurrLang() ?? 'en'];
  const toText = (date: Date | null, name: 'start' | 'end') =>
    date ? format(date, 'd MMM', { locale }) : text(`common:common.${name}`);
  const label = text('common:common.selectPeriod');
  return (
    <PickerFrame
      isOpen
      isModal
      label={label}
      onClose={onClose}
      buttons={{
        cancel: text('common:common.cancel'),
        accept: text('common:common.apply'),
        canAccept: Boolean(start ?? end),
        onAccept: () => onChange(dates),
      }}
    >
      <Box sx={{ minWidth: 320 }}>
        <Box sx={{ px: 3, pt: 2 }}>
          <Typography variant="caption" component="div" color="textSecondary">
            {label}
          </Typography>
          <Typography variant="h6" component="div">
            {toText(start, 'start')} - {toText(end, 'end')}
          </Typography>
        </Box>
        <RangeCalendar value={dates} onChange={setDates} months={1} />
      </Box>
    </PickerFrame>
  );
}
