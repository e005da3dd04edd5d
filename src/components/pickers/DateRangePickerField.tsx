import Box from '@mui/material/Box';
import TextField from '@mui/material/TextField';
import { isSameDay } from 'date-fns';
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useState } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { translate } from '~/i18n/translate';
import { useTexts } from '~/i18n/useTexts';
import { CalendarIcon } from '../icons/icons';
import { getScreenType } from '../root/getScreenType';
import { DateText, type DateValue } from './DateText';
import { FieldButton } from './FieldButton';
import { PickerFrame } from './PickerFrame';
import { type DatePair, RangeCalendar } from './RangeCalendar';
import { useTypedDate } from './useTypedDate';

interface Props {
  value?: readonly [start: DateValue, end: DateValue];
  /** Called when the start or the end has become a date, or empty. */
  onChange?: (value: DatePair) => void;
  /** Called at first, and whenever the text becomes wrong or right. `onChange` reports no impossible date. */
  onValidate?: (isValid: boolean) => void;
  startText?: string;
  endText?: string;
  /** With "DD", "MM" and "YYYY". */
  inputFormat?: string;
  mask?: string;
  placeholder?: string;
  fullWidth?: boolean;
  disabled?: boolean;
}

type End = 0 | 1;

const ERROR_WORDS = {
  invalidDate: 'dateFormatError',
  invalidRange: 'dateRangeError',
  maxDate: 'maxDateError',
  minDate: 'minDateError',
};

function findReason(dates: DatePair, end: End): keyof typeof ERROR_WORDS | undefined {
  const date = dates[end];
  if (!date) return undefined;
  if (!DateUtils.isValidDate(date)) return 'invalidDate';
  const [first, last] = dates;
  const isReversed = first && last && last < first && !isSameDay(first, last);
  return DateText.findBrokenLimit(date) ?? (isReversed ? 'invalidRange' : undefined);
}

const wordOf = (key: string) => translate.getTranslate(`date-range-select.${key}`);

/** A first and a last day, typed or picked in one calendar. */
export const DateRangePickerField = observer(function DateRangePickerField({
  value = [null, null],
  onChange,
  onValidate,
  startText = '',
  endText = '',
  inputFormat = 'DD.MM.YYYY',
  mask = DateText.MASK,
  placeholder,
  fullWidth,
  disabled,
}: Props) {
  useTexts();
  const pattern = inputFormat.replace(/[DY]/g, (token) => token.toLowerCase());
  const fields = [useTypedDate(value[0], pattern, mask), useTypedDate(value[1], pattern, mask)] as const;
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const [focused, setFocused] = useState<End>();
  const [isOpen, setIsOpen] = useState(false);
  const [begin, setBegin] = useState<End>(0);
  const [picked, setPicked] = useState<DatePair>([null, null]);
  const { isMobileScreen, isWideScreen } = getScreenType();
  const stored: DatePair = [DateText.toDate(value[0]), DateText.toDate(value[1])];
  const typed = fields.map(({ text }) => DateText.read(text, pattern)) as DatePair;
  const isValid = !findReason(typed, 0) && !findReason(typed, 1);
  const report = useEffectEvent(() => onValidate?.(isValid));
  useEffect(() => report(), [isValid]);

  function onType(end: End, text: string | undefined): void {
    if (text === undefined) return;
    const date = DateText.read(text, pattern);
    if (!date || DateUtils.isValidDate(date)) onChange?.(end ? [stored[0], date] : [date, stored[1]]);
  }

  function onLeave(end: End, text: string): void {
    setFocused(undefined);
    const whole = DateText.completeYear(text);
    if (whole === text || !DateUtils.isValidDate(DateText.read(whole, pattern))) return;
    fields[end].showValue();
    onType(end, whole);
  }

  function toggle(end: End): void {
    setPicked(stored);
    setBegin(end);
    setIsOpen(!isOpen);
  }

  function accept(): void {
    for (const field of fields) field.showValue();
    onChange?.(picked);
    setIsOpen(false);
  }

  function drawEnd(end: End, label: string) {
    const { text, inputRef, type } = fields[end];
    const isBeingTyped = focused === end && text.length < mask.length;
    const reason = isBeingTyped ? undefined : findReason(typed, end);
    const button = (
      <FieldButton aria-label={wordOf('toolbarTitle')} disabled={disabled} onClick={() => toggle(end)}>
        <CalendarIcon />
      </FieldButton>
    );
    return (
      <TextField
        fullWidth
        autoComplete="off"
        label={label}
        placeholder={placeholder ?? label}
        disabled={disabled}
        value={text}
        inputRef={inputRef}
        error={Boolean(reason)}
        helperText={reason && translate.getTranslate(`datePicker.error.${ERROR_WORDS[reason]}`)}
        onChange={(event) => onType(end, type(event))}
        onFocus={() => setFocused(end)}
        onBlur={({ target }) => onLeave(end, target.value)}
        slotProps={{ input: { endAdornment: button }, htmlInput: { inputMode: 'numeric' } }}
      />
    );
  }

  return (
    <Box ref={setAnchor} sx={{ display: 'flex', alignItems: 'flex-start', width: '100%' }}>
      {drawEnd(0, startText)}
      {/* Level with the dates, below the labels. */}
      <Box aria-hidden sx={{ mt: 5, mx: 1, color: 'text.secondary' }}>
        –
      </Box>
      {drawEnd(1, endText)}
      <PickerFrame
        isOpen={isOpen}
        isModal={isMobileScreen}
        anchorEl={anchor}
        disablePortal={fullWidth === false}
        label={wordOf('toolbarTitle')}
        onClose={() => setIsOpen(false)}
        buttons={{ cancel: wordOf('cancel'), accept: wordOf('apply'), canAccept: true, onAccept: accept }}
      >
        <RangeCalendar value={picked} onChange={setPicked} months={isWideScreen ? 2 : 1} begin={begin} />
      </PickerFrame>
    </Box>
  );
});
