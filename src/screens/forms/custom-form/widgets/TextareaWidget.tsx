import TextField from '@mui/material/TextField';
import type { WidgetProps } from '@rjsf/utils';
import { toShownText } from '~/kernel/text/toShownText';
import { remarkOf } from './widgetLook';

const ROWS = 5;

/** A text of several lines, which grows with what is typed. */
export function TextareaWidget({ id, label, hideLabel, schema, value, options, ...props }: WidgetProps) {
  const { rowsMin = ROWS, rowsMax = rowsMin } = schema as { rowsMin?: number; rowsMax?: number };
  return (
    <TextField
      id={id}
      fullWidth
      multiline
      minRows={rowsMin}
      maxRows={rowsMax}
      label={hideLabel ? undefined : label}
      placeholder={schema.description}
      value={toShownText(value) ?? ''}
      required={props.required}
      disabled={props.disabled}
      autoFocus={props.autofocus}
      {...remarkOf({ schema, rawErrors: props.rawErrors })}
      onChange={({ target }) => props.onChange(target.value === '' ? options.emptyValue : target.value)}
      onBlur={() => props.onBlur(id, value)}
      onFocus={() => props.onFocus(id, value)}
      slotProps={{ htmlInput: { 'aria-label': hideLabel ? label : undefined } }}
    />
  );
}
