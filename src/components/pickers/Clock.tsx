import Box from '@mui/material/Box';
import ButtonBase from '@mui/material/ButtonBase';
import type { TimeView } from '@mui/x-date-pickers/models';
import { TimeClock } from '@mui/x-date-pickers/TimeClock';
import { format, setHours, startOfToday } from 'date-fns';
import { useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';

interface Props {
  value: Date | null;
  onChange: (time: Date) => void;
  minTime?: Date;
  maxTime?: Date;
}

const NOON = 12;
const DIGITS = { px: 0.5, borderRadius: CORNER_RADIUS.SMALL, font: 'inherit' };
const MARK = { width: 44, height: 44, borderRadius: CORNER_RADIUS.SMALL, typography: 'body1', fontWeight: 500 };

const colorOf = (isActive: boolean) => ({ color: isActive ? 'primary.main' : 'text.secondary' });

/** A dial for the hour and then the minute, under a heading that shows the chosen time. */
export function Clock({ value, onChange, minTime, maxTime }: Props) {
  const t = useTexts();
  const [view, setView] = useState<TimeView>('hours');
  const [isAfternoon, setIsAfternoon] = useState(false);
  const time = value ?? startOfToday();

  const drawPart = (part: TimeView, pattern: string) => (
    <ButtonBase
      aria-pressed={view === part}
      onClick={() => setView(part)}
      sx={{ ...DIGITS, ...colorOf(view === part) }}
    >
      {value ? format(value, pattern) : '--'}
    </ButtonBase>
  );
  const drawMark = (half: 'am' | 'pm', firstHour: number) => {
    const hour = firstHour + (time.getHours() % NOON);
    const isActive = hour === time.getHours();
    return (
      <ButtonBase
        data-ui-test={`${half}Button`}
        aria-pressed={isActive}
        onClick={() => {
          setIsAfternoon(half === 'pm');
          onChange(setHours(time, hour));
        }}
        sx={{ ...MARK, ...colorOf(isActive) }}
      >
        {t(`common.timePicker.${half}`)}
      </ButtonBase>
    );
  };

  /** Whoever presses PM and then 2 means two in the afternoon, though the dial also has 14. */
  function choose(next: Date): void {
    const hour = next.getHours();
    const isMorning = hour > 0 && hour < NOON;
    onChange(isAfternoon && view === 'hours' && isMorning ? setHours(next, hour + NOON) : next);
  }

  return (
    <>
      <Box
        sx={{ position: 'relative', display: 'grid', flex: 'none', placeItems: 'center', minWidth: 280, height: 100 }}
      >
        <Box sx={{ display: 'flex', color: 'text.secondary', fontSize: 60, lineHeight: '68px', fontWeight: 500 }}>
          {drawPart('hours', 'HH')}:{drawPart('minutes', 'mm')}
        </Box>
        <Box sx={{ position: 'absolute', top: 6, right: 14, display: 'grid' }}>
          {drawMark('am', 0)}
          {drawMark('pm', NOON)}
        </Box>
      </Box>
      <TimeClock
        autoFocus
        ampm={false}
        value={value}
        view={view}
        onViewChange={setView}
        onChange={(next) => next && choose(next)}
        minTime={minTime}
        maxTime={maxTime}
        sx={{ flex: 'none', '& .MuiClock-clock': { border: 1, borderColor: 'divider' } }}
      />
    </>
  );
}
