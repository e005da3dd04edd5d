import TextField, { type TextFieldProps } from '@mui/material/TextField';
import type { WidgetProps } from '@rjsf/utils';
import { type ComponentType, useEffect } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { DatePicker, type DatePickerProps } from '~/components/pickers/DatePicker';
import { DateTimePicker } from '~/components/pickers/DateTimePicker';
import type { FormContext } from '../FormContext';
import { remarkOf } from './widgetLook';

/** The value is a time in milliseconds. Until a typed date is complete, the field has none. */
const toDateWidget = (Picker: ComponentType<DatePickerProps>) =>
  function DateValueWidget({ id, label, hideLabel, schema, value, options, rawErrors, ...props }: WidgetProps) {
    const { unfinished } = props.registry.formContext as FormContext;
    // The row of a list may be removed with half a date in it.
    useEffect(() => () => void unfinished.delete(id), [unfinished, id]);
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
          const isComplete = DateUtils.isValidDate(date);
          if (isComplete || !date) unfinished.delete(id);
          else unfinished.add(id);
          props.onChange(isComplete ? date.getTime() : options.emptyValue);
          if (isComplete || !date) props.onBlur(id, date);
        }}
        onBlur={() => props.onBlur(id, value)}
        onClose={() => props.onBlur(id, value)}
      />
    );
  };

export const DateWidget = toDateWidget(DatePicker);
export const DateTimeWidget = toDateWidget(DateTimePicker);
