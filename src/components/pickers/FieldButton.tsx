import IconButton, { type IconButtonProps } from '@mui/material/IconButton';
import InputAdornment from '@mui/material/InputAdornment';

/** The icon at the end of a field, which opens its picker. */
export const FieldButton = (props: IconButtonProps) => (
  <InputAdornment position="end" sx={{ ml: 0 }}>
    <IconButton aria-haspopup="dialog" {...props} sx={{ p: 0.5 }} />
  </InputAdornment>
);
