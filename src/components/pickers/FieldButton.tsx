import IconButton, { type IconButtonProps } from '@mui/material/IconButton';
import InputAdornment from '@mui/material/InputAdornment';

const SMALL = { p: 0.5, '&::after': { inset: -6 } };

/** The icon at the end of a field, which opens its picker. */
export const FieldButton = (props: IconButtonProps) => (
  <InputAdornment position="end" sx={{ ml: 0 }}>
    <IconButton aria-haspopup="dialog" {...props} sx={SMALL} />
  </InputAdornment>
);
