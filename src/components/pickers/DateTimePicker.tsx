import { CalendarWithClock } from './CalendarWithClock';
import { DateField, type DateFieldProps, type DateKind } from './DateField';
import { DateText } from './DateText';

const MOMENT: DateKind = {
  pattern: `${DateText.FORMAT} HH:mm`,
  mask: `${DateText.MASK} __:__`,
  formatError: 'dateFormatError',
  complete(text) {
    const whole = DateText.completeYear(text);
    // A day alone means its beginning.
    return whole.length === DateText.MASK.length ? `${whole} 00:00` : whole;
  },
  Picker: CalendarWithClock,
};

/** A date with its time of day, typed or picked. Each edit is reported, down to the empty field. */
export const DateTimePicker = (props: Omit<DateFieldProps, 'canSaveEmpty'>) => (
  <DateField autoOk={false} {...props} canSaveEmpty kind={MOMENT} />
);
