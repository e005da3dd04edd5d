import TextField, { type TextFieldProps } from '@mui/material/TextField';
import { useEffect, useState } from 'react';
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { useTexts } from '~/i18n/useTexts';
import { ClockIcon } from '../icons/icons';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';
import { Clock } from './Clock';
import { DateText, type DateValue } from './DateText';
import { FieldButton } from './FieldButton';
import { PickerFrame } from './PickerFrame';

type FieldProps = 'label' | 'placeholder' | 'helperText' | 'error' | 'className' | 'classes' | 'disabled';

interface Props extends Pick<TextFieldProps, FieldProps> {
  value?: DateValue;
  /** Called when the user confirms a time, not while the dial is being set. */
  onChange?: (time: Date) => void;
  uiTestId?: string;
  /** Only their time of day counts. */
  minTime?: DateValue;
  maxTime?: DateValue;
}

const minuteOf = (time: Date) => time.getHours() * 60 + time.getMinutes();

export function TimePicker({ value, onChange, uiTestId, minTime, maxTime, ...field }: Props) {
  const t = useTexts();
  const [isOpen, setIsOpen] = useState(false);
  const [time, setTime] = useState<Date | null>(null);
  const stored = DateText.toDate(value)?.getTime();
  const [min, max] = [minTime, maxTime].map((limit) => DateText.toDate(limit) ?? undefined);
  const label = t('common.chooseTime');

  useEffect(() => {
    if (isOpen) setTime(DateText.toDate(stored));
  }, [stored, isOpen]);

  const open = () => setIsOpen(!field.disabled);
  const close = () => setIsOpen(false);
  // The dial enforces the limits, but switching between AM and PM can break them.
  const isAllowed = (at: Date) => !(min && minuteOf(at) < minuteOf(min)) && !(max && minuteOf(at) > minuteOf(max));
  const accept = () => {
    if (time) onChange?.(time);
    close();
  };
  const button = (
    <FieldButton aria-label={label} disabled={field.disabled} style={{ borderRadius: CORNER_RADIUS.MEDIUM }}>
      <ClockIcon />
    </FieldButton>
  );

  return (
    <>
      <TextField
        {...field}
        value={TimeProcessor.format(value, 'h:m')}
        slotProps={{
          input: { readOnly: true, endAdornment: button, onClick: open },
          htmlInput: { 'data-ui-test': uiTestId, tabIndex: -1, sx: { cursor: field.disabled ? undefined : 'pointer' } },
        }}
      />
      <PickerFrame
        isOpen={isOpen}
        isModal
        label={label}
        onClose={close}
        buttons={{
          cancel: t('common.cancel'),
          accept: t('common.ok'),
          canAccept: Boolean(time && isAllowed(time)),
          onAccept: accept,
        }}
      >
        <Clock value={time} onChange={setTime} minTime={min} maxTime={max} />
      </PickerFrame>
    </>
  );
}
