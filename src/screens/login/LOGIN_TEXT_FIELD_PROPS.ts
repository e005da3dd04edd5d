import type { TextFieldProps } from '@mui/material/TextField';

/** The fields of all panes: as wide as the card, the label always above. */
export const LOGIN_TEXT_FIELD_PROPS = {
  fullWidth: true,
  variant: 'outlined',
  slotProps: { inputLabel: { shrink: true }, input: { notched: false } },
} satisfies TextFieldProps;
