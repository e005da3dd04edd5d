import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import FormControl from '@mui/material/FormControl';
import FormHelperText from '@mui/material/FormHelperText';
import type { WidgetProps } from '@rjsf/utils';
import { useId } from 'react';
import { CustomLabel } from '~/components/lists/items/CustomLabel';
import { findRemoved } from './widgetLook';

/** What scrolls is also cut off above and below: the padding leaves room for the touch areas of the buttons. */
const ROW = { display: 'flex', gap: 1, overflowX: 'auto', scrollbarWidth: 'none', my: -0.25, py: 0.25 } as const;
const CHOSEN = { bgcolor: 'background.paper', color: 'text.primary', '&:hover': { bgcolor: 'background.paper' } };

/** One of several short values, in a row that scrolls sideways. */
export function ButtonSwitcherWidget({
  id,
  label,
  schema,
  value,
  required,
  disabled,
  readonly,
  rawErrors = [],
  onChange,
}: WidgetProps) {
  const labelId = useId();
  const { enum: values = [], enumNames = [] } = schema as { enum?: string[]; enumNames?: string[] };
  return (
    <FormControl fullWidth id={id} role="group" aria-labelledby={labelId} error={rawErrors.length > 0}>
      <CustomLabel id={labelId} label={label} required={required} />
      <Box sx={ROW}>
        {[...values, ...findRemoved(value, values).map(({ label: each }) => each)].map((option, index) => {
          const isChosen = option === String(value);
          return (
            <Button
              key={option}
              variant={isChosen ? 'outlined' : 'text'}
              aria-pressed={isChosen}
              disabled={disabled || readonly}
              onClick={() => onChange(option)}
              sx={{ flex: 'none', ...(isChosen && CHOSEN) }}
            >
              {enumNames[index] ?? option}
            </Button>
          );
        })}
      </Box>
      {rawErrors.length > 0 && <FormHelperText>{rawErrors[0]}</FormHelperText>}
    </FormControl>
  );
}
