import Checkbox from '@mui/material/Checkbox';
import FormControl from '@mui/material/FormControl';
import FormControlLabel from '@mui/material/FormControlLabel';
import FormGroup from '@mui/material/FormGroup';
import FormHelperText from '@mui/material/FormHelperText';
import type { WidgetProps } from '@rjsf/utils';
import { useId } from 'react';
import { CustomLabel } from '~/components/lists/items/CustomLabel';
import { remarkOf } from './widgetLook';

/** Any of a few values. */
export function CheckboxesWidget({ id, label, hideLabel, schema, value, options, rawErrors, ...props }: WidgetProps) {
  const labelId = useId();
  const { enumOptions = [], enumDisabled = [], inline } = options;
  const { error, helperText } = remarkOf({ schema, rawErrors });
  const chosen: readonly unknown[] = Array.isArray(value) ? value : [];

  function toggle(option: unknown): void {
    const next = chosen.includes(option) ? chosen.filter((other) => other !== option) : [...chosen, option];
    props.onChange(next);
    props.onBlur(id, next);
  }

  return (
    <FormControl fullWidth error={error} disabled={props.disabled}>
      <CustomLabel id={labelId} label={hideLabel ? undefined : label} required={props.required} />
      <FormGroup id={id} row={inline} role="group" aria-labelledby={labelId} sx={{ gap: 1 }}>
        {enumOptions.map((option) => (
          <FormControlLabel
            key={String(option.value)}
            label={option.label}
            disabled={props.disabled || enumDisabled.includes(option.value)}
            control={<Checkbox checked={chosen.includes(option.value)} onChange={() => toggle(option.value)} />}
          />
        ))}
      </FormGroup>
      {helperText && <FormHelperText>{helperText}</FormHelperText>}
    </FormControl>
  );
}
