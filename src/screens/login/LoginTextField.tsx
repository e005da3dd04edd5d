import FormControl from '@mui/material/FormControl';
import FormHelperText from '@mui/material/FormHelperText';
import InputLabel from '@mui/material/InputLabel';
import OutlinedInput, { type OutlinedInputProps } from '@mui/material/OutlinedInput';
import { LOGIN_TEXT_FIELD_PROPS } from './LOGIN_TEXT_FIELD_PROPS';

interface Props extends Omit<OutlinedInputProps, 'label'> {
  id: string;
  label: string;
  hint?: string;
}

/** Avoids the library's `TextField`, which imports its menus: a fifth of the login's download. */
export const LoginTextField = ({ id, label, hint, error, ...input }: Props) => (
  <FormControl {...LOGIN_TEXT_FIELD_PROPS} error={error}>
    <InputLabel htmlFor={id} shrink>
      {label}
    </InputLabel>
    <OutlinedInput id={id} name={id} notched={false} aria-describedby={hint ? `${id}-hint` : undefined} {...input} />
    {hint && <FormHelperText id={`${id}-hint`}>{hint}</FormHelperText>}
  </FormControl>
);
