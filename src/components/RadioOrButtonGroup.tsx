import Button from '@mui/material/Button';
import FormControl from '@mui/material/FormControl';
import FormControlLabel from '@mui/material/FormControlLabel';
import FormHelperText from '@mui/material/FormHelperText';
import Grid from '@mui/material/Grid';
import Radio from '@mui/material/Radio';
import RadioGroup from '@mui/material/RadioGroup';
import { getContrastRatio, useTheme } from '@mui/material/styles';
import { type ReactNode, useId } from 'react';
import { CustomLabel } from './lists/items/CustomLabel';
import { COMMON_COLOR } from './theme/colors/COMMON_COLOR';
import { ThemeUtils } from './theme/ThemeUtils';

export interface Choice {
  value: string | number | boolean;
  label: string;
  /** A path in the theme's palette, such as "states.opened", for the chosen button. */
  color?: string;
  disabled?: boolean;
}

type Value = Choice['value'] | null | undefined;

interface Props {
  id: string;
  variant?: 'radio' | 'button';
  label?: string;
  required?: boolean;
  helperText?: ReactNode;
  isError?: boolean;
  value?: Value;
  enumOptions: readonly Choice[];
  /** "boolean" reports true and false in place of the texts. */
  type?: string;
  /** Puts the choices side by side. Buttons stand so from 600 px anyway; set it where their labels are short. */
  inline?: boolean;
  disabled?: boolean;
  readonly?: boolean;
  className?: string;
  onChange: (value: Value) => unknown;
  /** Also called after each choice, for forms that validate a field when it is left. */
  onBlur?: (id: string, value: Value) => void;
  onFocus?: (id: string, value: Value) => void;
}

/** One of a few values, as radio buttons or as a row of large buttons. */
export function RadioOrButtonGroup({ variant = 'radio', label, required, helperText, isError, ...choice }: Props) {
  const { id, value, enumOptions, type, inline, className, onChange, onBlur, onFocus } = choice;
  const labelId = useId();
  const { palette, ...theme } = useTheme();
  const width = enumOptions.length % 2 ? 4 : 6;
  const isOff = choice.disabled || choice.readonly;

  const toValue = (chosen: Choice['value']) => (type === 'boolean' ? String(chosen) !== 'false' : chosen);

  async function choose(chosen: Choice['value']): Promise<void> {
    await onChange(toValue(chosen));
    onBlur?.(id, toValue(chosen));
  }

  function drawButton(option: Choice): ReactNode {
    const isChosen = option.value === value;
    const color = isChosen && ThemeUtils.toThemeColor({ palette, ...theme }, option.color);
    const isDarkText =
      color && getContrastRatio(color, COMMON_COLOR.BLACK) > getContrastRatio(color, COMMON_COLOR.WHITE);
    const textColor = isDarkText ? palette.text.primary : COMMON_COLOR.WHITE;
    return (
      // Large letters may need more than the share of the row.
      <Grid key={String(option.value)} size={{ xs: inline ? width : 12, sm: width }} sx={{ minWidth: 'min-content' }}>
        <Button
          fullWidth
          size="large"
          color="primary"
          variant={isChosen ? 'contained' : 'outlined'}
          aria-pressed={isChosen}
          disabled={isOff || option.disabled}
          onClick={() => void choose(option.value)}
          // Somebody who may not change the choice still reads it.
          style={isChosen ? { opacity: 1, ...(color && { backgroundColor: color, color: textColor }) } : undefined}
          sx={{ px: 1 }}
        >
          {option.label}
        </Button>
      </Grid>
    );
  }

  return (
    <FormControl fullWidth error={isError} className={className}>
      <CustomLabel id={labelId} label={label} required={required} />
      {variant === 'button' ? (
        <Grid container id={id} spacing={1} role="group" aria-labelledby={label ? labelId : undefined}>
          {enumOptions.map(drawButton)}
        </Grid>
      ) : (
        <RadioGroup
          id={id}
          row={inline}
          aria-labelledby={label ? labelId : undefined}
          value={String(value ?? '')}
          onChange={(_, text) =>
            void choose(enumOptions.find((option) => String(option.value) === text)?.value ?? text)
          }
          onBlur={() => onBlur?.(id, value)}
          onFocus={() => onFocus?.(id, value)}
          sx={{ gap: 1 }}
        >
          {enumOptions.map((option) => (
            <FormControlLabel
              key={String(option.value)}
              value={String(option.value)}
              label={option.label}
              disabled={isOff || option.disabled}
              control={<Radio />}
            />
          ))}
        </RadioGroup>
      )}
      {helperText && <FormHelperText>{helperText}</FormHelperText>}
    </FormControl>
  );
}
