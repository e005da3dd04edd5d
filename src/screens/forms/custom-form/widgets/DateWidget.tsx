import type { WidgetProps } from '@rjsf/utils';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { DatePicker } from '~/components/pickers/DatePicker';
import { remarkOf } from './widgetLook';

/** A day, stored in milliseconds. */
export function DateWidget({ id, label, schema, value, options, rawErrors, ...props }: WidgetProps) {
  return (
    <DatePicker
      fullWidth
      isMobile
      canSaveEmpty
      label={label}
      placeholder={schema.description ?? ''}
      value={value}
      required={props.required}
      disabled={props.disabled}
      {...remarkOf({ schema, rawErrors })}
      onChange={(date) => {
        // Until a typed date is complete, the field holds none.
        const time = DateUtils.isValidDate(date) ? date.getTime() : options.emptyValue;
        props.onChange(time);
        if (time) props.onBlur(id, time);
      }}
      onBlur={() => props.onBlur(id, value)}
      onClose={() => value ?? props.onBlur(id, value)}
    />
  );
}
