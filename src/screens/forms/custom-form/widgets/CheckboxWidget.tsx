import Checkbox from '@mui/material/Checkbox';
import FormControl from '@mui/material/FormControl';
import FormControlLabel from '@mui/material/FormControlLabel';
import FormHelperText from '@mui/material/FormHelperText';
import type { WidgetProps } from '@rjsf/utils';
import { remarkOf } from './widgetLook';

/** Yes or no. */
export function CheckboxWidget({ id, label, schema, value, rawErrors, ...props }: WidgetProps) {
  const { error, helperText } = remarkOf({ schema, rawErrors });
  return (
    <FormControl fullWidth error={error} disabled={props.disabled || props.readonly}>
      <FormControlLabel
        label={label}
        required={props.required}
        control={
          <Checkbox
            id={id}
            checked={Boolean(value)}
            onChange={(_, isChecked) => props.onChange(isChecked)}
            onBlur={() => props.onBlur(id, value)}
            onFocus={() => props.onFocus(id, value)}
          />
        }
      />
      {helperText && <FormHelperText>{helperText}</FormHelperText>}
    </FormControl>
  );
}
