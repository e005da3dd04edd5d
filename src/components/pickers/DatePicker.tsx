import { Calendar } from './Calendar';
import { DateField, type DateFieldProps, type DateKind } from './DateField';
import { DateText } from './DateText';

export type DatePickerProps = DateFieldProps;

const DAY: DateKind = {
  pattern: DateText.FORMAT,
  mask: DateText.MASK,
  formatError: 'currentFormatError',
  complete: DateText.completeYear,
  Picker: Calendar,
};

export const DatePicker = (props: DatePickerProps) => <DateField {...props} kind={DAY} />;
