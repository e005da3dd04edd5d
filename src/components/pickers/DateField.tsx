import TextField, { type TextFieldProps } from '@mui/material/TextField';
import useMediaQuery from '@mui/material/useMediaQuery';
import { type ChangeEvent, type ComponentType, type FocusEvent, type ReactNode, useEffect, useState } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { KeyboardUtils } from '~/kernel/dom/KeyboardUtils';
import { translate } from '~/i18n/translate';
import { useTexts } from '~/i18n/useTexts';
import { CalendarIcon } from '../icons/icons';
import type { CalendarProps } from './Calendar';
import { DateText, type DateValue } from './DateText';
import { FieldButton } from './FieldButton';
import { PickerFrame } from './PickerFrame';
import { useTypedDate } from './useTypedDate';

type FieldProps = 'name' | 'label' | 'placeholder' | 'className' | 'classes' | 'fullWidth' | 'required' | 'disabled';

/** How a field's date is typed and picked. */
export interface DateKind {
  pattern: string;
  mask: string;
  /** The remark on a text that is too short. */
  formatError: string;
  /** Completes a text that is left unfinished, if it can mean only one date. */
  complete: (text: string) => string;
  Picker: ComponentType<CalendarProps>;
}

export interface DateFieldProps extends Pick<TextFieldProps, FieldProps | 'helperText' | 'error'> {
  value?: DateValue;
  /** `text` is given for a typed date, which may be invalid. It is undefined for a picked date. */
  onChange?: (date: Date | null, text: string | undefined, name?: string) => void;
  /** Reports every edit, down to the empty field. Without it only complete dates are reported. */
  canSaveEmpty?: boolean;
  readOnly?: boolean;
  uiTestId?: string;
  /** For a field without a `label`. */
  ariaLabel?: string;
  /** When given, the field validates dates itself, and ignores `helperText` and `error`. */
  onError?: (name?: string) => void;
  onBlur?: (event: FocusEvent<HTMLInputElement | HTMLTextAreaElement>) => void;
  onClose?: () => void;
  isOpen?: boolean;
  renderInput?: (props: TextFieldProps) => ReactNode;
  /** Opens the calendar as a dialog. */
  isMobile?: boolean;
  minDate?: DateValue;
  maxDate?: DateValue;
  /** Accepts a picked day without confirmation. The default for the popup, but not for the dialog. */
  autoOk?: boolean;
}

type Remark = Pick<TextFieldProps, 'helperText' | 'error'>;

const NO_REMARK: Remark = { helperText: '', error: false };
const ROOM_FOR_DIALOG = '(width < 2440px)';

const faultOf = (word: string): Remark => ({
  helperText: translate.getTranslate(`datePicker.error.${word}`),
  error: true,
});

export function DateField({
  kind: { pattern, mask, formatError, complete, Picker },
  value,
  onChange,
  canSaveEmpty = false,
  readOnly = false,
  uiTestId,
  ariaLabel,
  helperText = '',
  error = false,
  onError,
  onBlur,
  onClose,
  isOpen: isOpenOutside = false,
  renderInput = (props) => <TextField {...props} />,
  isMobile = false,
  minDate,
  maxDate,
  autoOk,
  ...field
}: DateFieldProps & { kind: DateKind }) {
  const t = useTexts();
  const { text, inputRef, type, showValue } = useTypedDate(value, pattern, mask);
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const [remark, setRemark] = useState(NO_REMARK);
  const [isOpen, setIsOpen] = useState(false);
  const [picked, setPicked] = useState<Date>();
  const isModal = useMediaQuery(ROOM_FOR_DIALOG, { noSsr: true }) && isMobile;
  const isAutoOk = autoOk ?? !isModal;
  const validatesItself = Boolean(onError);
  const stored = DateText.toDate(value);
  const storedTime = stored?.getTime();
  const shown = picked ?? stored;
  const label = translate.getTranslate('controls.calendar');

  useEffect(() => setIsOpen(isOpenOutside), [isOpenOutside]);
  useEffect(() => {
    // A new value from the owner replaces the field's own remark, such as a wrong format, by the one in the props.
    if (!validatesItself) setRemark({ helperText, error });
  }, [helperText, error, validatesItself, storedTime]);

  const isRefused = (date: Date) =>
    !DateUtils.isValidDate(date) || (validatesItself && Boolean(DateText.findBrokenLimit(date, minDate, maxDate)));

  function refuse(word: string): void {
    setRemark(faultOf(word));
    onError?.(field.name);
  }

  function onType(event: ChangeEvent<HTMLInputElement>): void {
    const typed = type(event);
    if (typed === undefined) return;
    const date = DateText.read(typed, pattern);
    const isComplete = typed.length === mask.length;
    if (DateUtils.isValidDate(date)) setRemark(NO_REMARK);
    if (canSaveEmpty || isComplete) onChange?.(date, typed, field.name);
    if (date && isComplete && validatesItself && isRefused(date)) refuse('dateFormatError');
  }

  function onLeave(event: FocusEvent<HTMLInputElement | HTMLTextAreaElement>): void {
    const left = event.target.value.trim();
    const typed = complete(left);
    const date = DateText.read(typed, pattern);
    if (typed !== left && DateUtils.isValidDate(date)) accept(date);
    if (!date) setRemark(NO_REMARK);
    else if (isRefused(date)) refuse(typed.length < mask.length ? formatError : 'dateFormatError');
    // The empty field was not reported to `onChange`, so `value` still holds and is shown again.
    if (!date && !canSaveEmpty) showValue();
    onBlur?.(event);
  }

  function close(): void {
    setIsOpen(false);
    setPicked(undefined);
    onClose?.();
  }

  function accept(date: Date): void {
    showValue();
    setRemark(NO_REMARK);
    onChange?.(date, undefined, field.name);
  }

  function pick(date: Date): void {
    accept(date);
    close();
  }

  const button = (
    <FieldButton aria-label={label} disabled={field.disabled} onClick={() => (isOpen ? close() : setIsOpen(true))}>
      <CalendarIcon />
    </FieldButton>
  );
  const buttons = {
    cancel: t('common.cancel'),
    accept: t('common.ok'),
    canAccept: Boolean(shown),
    onAccept: () => shown && pick(shown),
  };

  return (
    <>
      {renderInput({
        ...field,
        ...remark,
        ref: setAnchor,
        inputRef,
        value: text,
        autoComplete: 'off',
        onChange: onType,
        onBlur: onLeave,
        slotProps: {
          input: { readOnly, endAdornment: !readOnly && button },
          htmlInput: {
            inputMode: 'numeric',
            'data-ui-test': uiTestId,
            'aria-label': ariaLabel,
            onKeyDown: (event: KeyboardEvent) => KeyboardUtils.handleEnter(event, inputRef),
          },
        },
      })}
      <PickerFrame
        isOpen={isOpen && (isModal || Boolean(anchor))}
        isModal={isModal}
        anchorEl={anchor}
        label={label}
        onClose={close}
        buttons={isAutoOk && !isModal ? undefined : buttons}
      >
        <Picker
          value={shown}
          minDate={minDate}
          maxDate={maxDate}
          onChange={(date, isDay) => (isDay && isAutoOk ? pick(date) : setPicked(date))}
        />
      </PickerFrame>
    </>
  );
}
