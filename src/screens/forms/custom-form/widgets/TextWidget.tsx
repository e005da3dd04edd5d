import TextField from '@mui/material/TextField';
import type { WidgetProps } from '@rjsf/utils';
import { remarkOf } from './widgetLook';

const NUMBER = 'number';

/** The renderer writes fractions as the browser's language does, which an input of numbers does not take. */
const toInputText = (value: string | number | undefined, type: string) =>
  type === NUMBER ? String(value ?? '').replace(',', '.') : String(value ?? '');

/** A line of text, or a number. */
export function TextWidget({ id, label, hideLabel, schema, uiSchema, value, options, ...props }: WidgetProps) {
  const type = schema.type === NUMBER ? NUMBER : 'text';
  const isEmail = uiSchema?.['ui:widget'] === 'email';
  return (
    <TextField
      id={id}
      fullWidth
      type={type}
      label={hideLabel ? undefined : label}
      placeholder={schema.description}
      value={toInputText(value, type)}
      required={props.required}
      disabled={props.disabled}
      autoFocus={props.autofocus}
      {...remarkOf({ schema, rawErrors: props.rawErrors })}
      onChange={({ target }) => props.onChange(target.value === '' ? options.emptyValue : target.value)}
      onBlur={() => props.onBlur(id, value)}
      onFocus={() => props.onFocus(id, value)}
      slotProps={{
        htmlInput: {
          'aria-label': hideLabel ? label : undefined,
          inputMode: isEmail ? 'email' : undefined,
          step: 'any',
          // Scrolling the page over the field would change the number.
          onWheel:
            type === NUMBER ? ({ currentTarget }: { currentTarget: HTMLElement }) => currentTarget.blur() : undefined,
        },
      }}
    />
  );
}
