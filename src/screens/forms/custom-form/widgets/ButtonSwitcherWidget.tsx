import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import Typography from '@mui/material/Typography';
import type { WidgetProps } from '@rjsf/utils';
import { useId } from 'react';

const ROW = { display: 'flex', gap: 1, mt: 1, overflowX: 'auto', scrollbarWidth: 'none' } as const;
const CHOSEN = { bgcolor: 'background.paper', color: 'text.primary', '&:hover': { bgcolor: 'background.paper' } };

/** One of several short values, in a row that scrolls sideways. */
export function ButtonSwitcherWidget({ id, label, schema, value, disabled, readonly, onChange }: WidgetProps) {
  const labelId = useId();
  const { enum: values = [], enumNames = [] } = schema as { enum?: string[]; enumNames?: string[] };
  return (
    <div id={id} role="group" aria-labelledby={labelId}>
      <Typography id={labelId}>{label}</Typography>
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
