import type { WidgetProps } from '@rjsf/utils';
import { RadioOrButtonGroup } from '~/components/RadioOrButtonGroup';
import { findRemoved, remarkOf } from './widgetLook';

/** One of a few values, as radio buttons or as coloured buttons. */
export function RadioWidget({ id, label, hideLabel, schema, value, options, rawErrors, ...props }: WidgetProps) {
  const { enumOptions = [], enumDisabled = [], inline } = options;
  const values = enumOptions.map((option) => String(option.value));
  const { error, helperText } = remarkOf({ schema, rawErrors });
  return (
    <RadioOrButtonGroup
      id={id}
      variant={schema.variant as 'radio' | 'button' | undefined}
      label={hideLabel ? undefined : label}
      required={props.required}
      isError={error}
      helperText={helperText}
      value={value}
      enumOptions={[...enumOptions, ...findRemoved(value, values)].map((option) => ({
        value: option.value ?? '',
        label: option.label || option.schema?.title || '',
        color: (option.schema as { color?: string } | undefined)?.color,
        disabled: enumDisabled.includes(option.value),
      }))}
      type={String(schema.type)}
      inline={inline}
      disabled={props.disabled}
      readonly={props.readonly}
      onChange={props.onChange}
      onBlur={props.onBlur}
      onFocus={props.onFocus}
    />
  );
}
