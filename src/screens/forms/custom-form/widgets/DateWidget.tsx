import TextField, { type TextFieldProps } from '@mui/material/TextField';
import type { WidgetProps } from '@rjsf/utils';
import { addDays, startOfDay } from 'date-fns';
import type { ComponentType } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { translate } from '~/i18n/translate';
import { DatePicker, type DatePickerProps } from '~/components/pickers/DatePicker';
import { DateTimePicker } from '~/components/pickers/DateTimePicker';
import { DateText, type DateValue } from '~/components/pickers/DateText';
import { useUnfinished } from './useUnfinished';
import { remarkOf } from './widgetLook';

const HOUR_MS = 3_600_000;
/** When a day begins in Vladivostok, it is this hour of the day before in Moscow. */
const EARLIEST_MIDNIGHT = 17;

/** A day is stored as its midnight where it was entered, which is the evening before for colleagues further west. */
function toLocalDay(value: DateValue): DateValue {
  // Scripts may enter the present moment, which says nothing of a time zone.
  if (typeof value !== 'number' || value % HOUR_MS || new Date(value).getHours() < EARLIEST_MIDNIGHT) return value;
  return addDays(startOfDay(value), 1).getTime();
}

/** The value is a time in milliseconds. It stays until a typed date is complete: checklists save each change. */
const toDateWidget = (Picker: ComponentType<DatePickerProps>, toShown = (value: DateValue) => value) =>
  function DateValueWidget(props: WidgetProps) {
    const { id, label, hideLabel, schema, value, options, rawErrors } = props;
    const setFault = useUnfinished(props);
    const drawInput = ({ error, helperText, ...input }: TextFieldProps) => (
      <TextField
        {...input}
        // What is wrong with the typed text explains more than that there is no date.
        {...(error ? { error, helperText } : remarkOf({ schema, rawErrors }))}
      />
    );
    return (
      <Picker
        fullWidth
        isMobile
        canSaveEmpty
        label={hideLabel ? undefined : label}
        ariaLabel={hideLabel ? label : undefined}
        placeholder={schema.description ?? ''}
        value={toShown(value)}
        required={props.required}
        disabled={props.disabled}
        renderInput={drawInput}
        onChange={(date) => {
          const isWhole = !date || (DateUtils.isValidDate(date) && !DateText.findBrokenLimit(date));
          setFault(isWhole ? undefined : translate.getTranslate('datePicker.error.dateFormatError'));
          if (!isWhole) return;
          props.onChange(date ? date.getTime() : options.emptyValue);
          props.onBlur(id, date);
        }}
        onBlur={() => props.onBlur(id, value)}
        onClose={() => props.onBlur(id, value)}
      />
    );
  };

export const DateWidget = toDateWidget(DatePicker, toLocalDay);
export const DateTimeWidget = toDateWidget(DateTimePicker);
