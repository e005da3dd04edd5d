import FormLabel from '@mui/material/FormLabel';
import type { Styled } from '../Styled';

interface Props extends Styled {
  label?: string;
  required?: boolean;
  id?: string;
}

export const CustomLabel = ({ label, ...props }: Props) =>
  label ? (
    <FormLabel {...props} sx={{ display: 'block', typography: 'caption' }}>
      {label}
    </FormLabel>
  ) : null;
