import Button from '@mui/material/Button';
import { useId } from 'react';
import { DISABLE_OPACITY } from '../../theme/DISABLE_OPACITY';
import { CustomLabel } from './CustomLabel';
import type { Styled } from '../Styled';

interface Props extends Styled {
  label?: string;
  required?: boolean;
  buttonTitle?: string;
  onClick?: () => void;
  disabled?: boolean;
  showButton?: boolean;
  classes?: { button?: string };
}

export function ButtonWithLabel({
  label,
  required,
  buttonTitle,
  onClick,
  disabled,
  showButton = true,
  classes = {},
  ...outer
}: Props) {
  const labelId = useId();
  return (
    <div {...outer}>
      <CustomLabel id={labelId} label={label} required={required} />
      {showButton && (
        <Button
          variant="outlined"
          size="large"
          fullWidth
          disableRipple
          className={classes.button}
          aria-describedby={label ? labelId : undefined}
          disabled={disabled}
          onClick={onClick}
          sx={{ height: 56, '&.Mui-disabled': { color: 'text.secondary', opacity: DISABLE_OPACITY } }}
        >
          {buttonTitle}
        </Button>
      )}
    </div>
  );
}
