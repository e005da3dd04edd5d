import TextField, { type TextFieldProps } from '@mui/material/TextField';
import type { WidgetProps } from '@rjsf/utils';
import { isToday, min, setHours, startOfDay } from 'date-fns';
import type { ComponentType } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { translate } from '~/i18n/translate';
import { DatePicker, type DatePickerProps } from '~/components/pickers/DatePicker';
import { DateTimePicker } from '~/components/pickers/DateTimePicker';
import { useUnfinished } from './useUnfinished';
import { remarkOf } from './widgetLook';

/**
 * The time of day that is stored with a day. Midnight in Yekaterinburg is the day before in Moscow; seven o'clock in Vladivostok is the same day
 * there. Scripts may allow no date in the future, so it is early, and today is never later than now.
 */
const DAY_HOUR = 7;

function toDay(date: Date): Date {
  const day = setHours(startOfDay(date), DAY_HOUR);
  return isToday(date) ? min([day, new Date()]) : day;
}

/** The value is a time in milliseconds. It stays until a typed date is complete: checklists save each change at once. */
const toDateWidget = (Picker: ComponentType<DatePickerProps>, toStored = (date: Date) => date) =>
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
        value={value}
        required={props.required}
        disabled={props.disabled}
        renderInput={drawInput}
        onChange={(date) => {
          const isWhole = !date || DateUtils.isValidDate(date);
          setFault(isWhole ? undefined : translate.getTranslate('datePicker.error.dateFormatError'));
          if (!isWhole) return;
          props.onChange(date ? toStored(date).getTime() : options.emptyValue);
          props.onBlur(id, date);
        }}
        onBlur={() => props.onBlur(id, value)}
        onClose={() => props.onBlur(id, value)}
      />
    );
  };

export const DateWidget = toDateWidget(DatePicker, toDay);
export const DateTimeWidget = toDateWidget(DateTimePicker);
