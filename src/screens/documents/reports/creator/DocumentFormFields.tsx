import Stack from '@mui/material/Stack';
import TextField from '@mui/material/TextField';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { DatePicker } from '~/components/pickers/DatePicker';
import type { ReportFormData } from './ReportFormData';
import { words } from './words';

interface Props {
  data: ReportFormData;
  isMobile: boolean;
  onChangeField: <Name extends keyof ReportFormData>(field: Name, value: ReportFormData[Name]) => void;
}

export const DocumentFormFields = ({ data, isMobile, onChangeField }: Props) => (
  <Stack spacing={3} sx={{ py: 2 }}>
    <TextField
      fullWidth
      multiline
      label={words.text('documentPopup.form.name')}
      value={data.name}
      slotProps={{ input: { readOnly: true } }}
    />
    <TextField
      fullWidth
      autoComplete="off"
      label={words.text('documentPopup.form.number')}
      value={data.number}
      onChange={({ target }) => onChangeField('number', target.value)}
    />
    <DatePicker
      fullWidth
      canSaveEmpty
      autoOk
      isMobile={isMobile}
      label={words.text('documentPopup.form.date')}
      value={data.date}
      onError={() => onChangeField('date', null)}
      onChange={(date) => onChangeField('date', DateUtils.isValidDate(date) ? date : null)}
    />
  </Stack>
);
