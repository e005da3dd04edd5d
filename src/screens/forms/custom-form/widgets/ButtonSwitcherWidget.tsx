import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import type { WidgetProps } from '@rjsf/utils';
import { useId } from 'react';
import { CustomLabel } from '~/components/lists/CustomLabel';

const ROW = { display: 'flex', gap: 1, overflowX: 'auto', scrollbarWidth: 'none' } as const;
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
  onChange,
}: WidgetProps) {
  const labelId = useId();
  const { enum: values = [], enumNames = [] } = schema as { enum?: string[]; enumNames?: string[] };
  return (
    <div id={id} role="group" aria-labelledby={labelId}>
      <CustomLabel id={labelId} label={label} required={required} />
      <Box sx={ROW}>
        {values.map((option, index) => {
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
    </div>
  );
}
