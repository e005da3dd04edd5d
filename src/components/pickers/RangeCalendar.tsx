import Box from '@mui/material/Box';
import type { Theme } from '@mui/material/styles';
import { type ButtonHTMLAttributes, useState } from 'react';
import { DayPicker } from 'react-day-picker';
import { enGB, ru } from 'react-day-picker/locale';
import 'react-day-picker/style.css';
import { translate } from '~/i18n/translate';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';

export type DatePair = [start: Date | null, end: Date | null];

interface Props {
  value: DatePair;
  onChange: (value: DatePair) => void;
  months: number;
  /** What the first tap sets: 0 for the first day, 1 for the last. Without it, a new period begins. */
  begin?: 0 | 1;
}

type ArrowProps = ButtonHTMLAttributes<HTMLButtonElement>;

const ARROWS = {
  PreviousMonthButton: (props: ArrowProps) => <button {...props} data-ui-test="prevMonthButton" />,
  NextMonthButton: (props: ArrowProps) => <button {...props} data-ui-test="nextMonthButton" />,
};

const lookOf = ({ palette, typography }: Theme) => ({
  px: 0.75,
  py: 1,
  ...typography.body2,
  '& .rdp-root': {
    '--rdp-accent-color': palette.primary.main,
    '--rdp-accent-background-color': palette.primary[50],
    '--rdp-day_button-border-radius': '5px',
    '--rdp-day_button-width': '44px',
    '--rdp-day_button-height': '44px',
    '--rdp-nav_button-width': '44px',
    '--rdp-nav_button-height': '44px',
    '--rdp-weekday-opacity': 1,
  },
  '& .rdp-months': { flexWrap: 'nowrap', gap: 2 },
  '& .rdp-month_caption': { pl: 2, ...typography.body1, fontWeight: 500, alignItems: 'center' },
  '& .rdp-caption_label': { textTransform: 'capitalize' },
  '& .rdp-weekday': { ...typography.caption, color: 'text.secondary' },
  '& .rdp-day': { p: 0 },
  '& .rdp-selected': { font: 'inherit' },
  '& .rdp-chevron': { width: 18, fill: palette.text.secondary },
  '& .rdp-day:not(.rdp-selected) .rdp-day_button:hover': { bgcolor: 'action.hover' },
  '& button:focus-visible': {
    outline: `2px solid ${palette.primary.main}`,
    outlineOffset: 1,
    borderRadius: CORNER_RADIUS.SMALL,
  },
});

export function RangeCalendar({ value: [start, end], onChange, months, begin }: Props) {
  const [taps, setTaps] = useState(0);

  function pick(day: Date): void {
    const isSecond = taps % 2 === 1;
    const isEnd = (begin === 1) !== isSecond;
    const dates: DatePair = isEnd ? [start, day] : [day, begin === undefined ? null : end];
    if (dates[0] && dates[1] && dates[0] > dates[1]) {
      // Two days may be tapped in any order. A day from before gives way to the new one.
      if (isSecond) dates.reverse();
      else dates[isEnd ? 0 : 1] = null;
    }
    setTaps(taps + 1);
    onChange(dates);
  }

  return (
    <Box sx={lookOf}>
      <DayPicker
        mode="range"
        autoFocus
        components={ARROWS}
        locale={translate.getCurrLang() === 'ru' ? ru : enGB}
        numberOfMonths={months}
        defaultMonth={(begin === 1 ? (end ?? start) : (start ?? end)) ?? undefined}
        // One end alone would not be marked.
        selected={{ from: start ?? end ?? undefined, to: end ?? start ?? undefined }}
        onSelect={(_, day) => pick(day)}
      />
    </Box>
  );
}
