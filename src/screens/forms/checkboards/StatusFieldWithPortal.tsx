import Box from '@mui/material/Box';
import FormHelperText from '@mui/material/FormHelperText';
import { useContext, useEffect } from 'react';
import { createPortal } from 'react-dom';
import { CustomLabel } from '~/components/lists/items/CustomLabel';
import { StatusField, type StatusFieldProps } from './StatusField';
import { StatusSlot } from './StatusSlot';
import { statuses } from './statuses';

/** The status of a board's cell is chosen in the title bar of its dialog; that of any other form among its fields. */
export function StatusFieldWithPortal(props: StatusFieldProps) {
  const slot = useContext(StatusSlot);
  useEffect(() => void statuses.load(), []);
  if (slot) return createPortal(<StatusField {...props} />, slot);
  return (
    <Box>
      <CustomLabel label={props.schema.title} required={props.required} />
      <StatusField {...props} hasRoom />
      {props.helperText && <FormHelperText error={Boolean(props.rawErrors?.length)}>{props.helperText}</FormHelperText>}
    </Box>
  );
}
