import { DateUtils } from '~/kernel/dates/DateUtils';
import { findRepeated } from '~/kernel/values/findRepeated';
import type { FormInstance } from '~/entities/form-instance/FormInstance';

type FilledForm = Pick<FormInstance, 'title' | 'createdDate'>;

const dayOf = ({ createdDate }: FilledForm) => DateUtils.getDateMonthAndYear(createdDate);
const labelOf = (form: FilledForm) => `${form.title}\n${dayOf(form)}`;

/** Returns what stands below the title of a form: its day, and the time if another has the same title and day. */
export function describeForms(forms: readonly FilledForm[]): (form: FilledForm) => string {
  const repeated = findRepeated(forms.map(labelOf));
  return (form) =>
    repeated.has(labelOf(form)) ? `${dayOf(form)}, ${DateUtils.getHoursAndMinutes(form.createdDate)}` : dayOf(form);
}
