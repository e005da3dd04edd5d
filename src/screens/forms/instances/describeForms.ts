import { DateUtils } from '~/kernel/dates/DateUtils';
import { findRepeated } from '~/kernel/values/findRepeated';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import { UserUtils } from '~/entities/user/UserUtils';

type FilledForm = Pick<FormInstance, 'title' | 'createdDate' | 'owner'>;

const dayOf = ({ createdDate }: FilledForm) => DateUtils.getDateMonthAndYear(createdDate);
const labelOf = (form: FilledForm) => `${form.title}\n${dayOf(form)}`;

/**
 * Returns what stands below the title of a form: its day. If several forms have the same title and day, the time and the author follow: two
 * people may check one place on the same day, and each must find his own form.
 */
export function describeForms(forms: readonly FilledForm[]): (form: FilledForm) => string {
  const repeated = findRepeated(forms.map(labelOf));
  return (form) => {
    if (!repeated.has(labelOf(form))) return dayOf(form);
    const { createdDate, owner } = form;
    const author = UserUtils.getUserRawName(owner);
    return [dayOf(form), DateUtils.getHoursAndMinutes(createdDate), author].filter(Boolean).join(', ');
  };
}
