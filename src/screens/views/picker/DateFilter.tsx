import { useEffect, useEffectEvent, useState } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { useTexts } from '~/i18n/useTexts';
import { DateRangePickerField } from '~/components/pickers/DateRangePickerField';

/** In milliseconds: the first instant of the first day and the last one of the last. */
export interface Period {
  start?: number | null;
  end?: number | null;
}

interface Props {
  value?: Period;
  disabled?: boolean;
  /** `isWhole` is false while an end is missing, or lies before the start. */
  onChange: (period: Period, isWhole: boolean) => void;
  onDataValidation?: (isValid: boolean) => void;
}

const isWhole = ({ start, end }: Period) => Boolean(start && end && start <= end);

export function DateFilter({ value = {}, disabled, onChange, onDataValidation }: Props) {
  const t = useTexts();
  const [isReadable, setIsReadable] = useState(true);
  const { start = null, end = null } = value;
  // An empty period is valid, or the filter could not be cleared.
  const isValid = isReadable && (isWhole(value) || (!start && !end));
  const report = useEffectEvent((isRight: boolean) => onDataValidation?.(isRight));

  useEffect(() => {
    report(isValid);
    // What was typed is gone with the field.
    return () => report(true);
  }, [isValid]);

  return (
    <DateRangePickerField
      fullWidth
      startText={t('common:common.start')}
      endText={t('common:common.end')}
      disabled={disabled}
      value={[start, end]}
      onValidate={setIsReadable}
      onChange={([first, last]) => {
        const period = { start: first && TimeProcessor.getDayStart(first), end: last && DateUtils.getEndOfDay(last) };
        onChange(period, isWhole(period));
      }}
    />
  );
}
