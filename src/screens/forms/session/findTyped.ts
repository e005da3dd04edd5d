import { findMembers, findPoint, type FormField, isTypedField, toShownAnswer } from '~/data/queue/merging/FormField';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { toShownText } from '~/kernel/text/toShownText';

/** Whether the answer is the id of one person or one value of a dictionary, which is stored as a list. */
const isOneId = ({ type = '', multiple }: FormField) => ['user', 'dictionary'].includes(type) && !multiple;

/**
 * Returns what has been typed or chosen in one version of a form's data, with the names of the fields, where no other version has it and the
 * first two others differ, too. Each is a line of a notice. Of three or more versions, the rows of lists are left out: they are merged.
 */
export function findTyped(field: FormField | null | undefined, version: unknown, ...others: unknown[]): string[] {
  if (version instanceof Object && !(field && isOneId(field))) {
    const isList = Array.isArray(version);
    if (isList && others.length > 1) return [];
    return Object.entries(version).flatMap(([name, value]) =>
      findTyped(
        isList ? field?.items : (findPoint(field ?? {}, name) ?? findMembers(field ?? {}, name)[0]),
        value,
        ...others.map((other) => (Object(other) as Readonly<Record<string, unknown>>)[name]),
      ),
    );
  }
  const answers = [version, ...others].map((value) => [value].flat().join().trim());
  // As a rule, scripts enter what is disabled or hidden.
  const isOpen = field && !field.disabled && !field.hidden;
  // What is ticked has no name of its own.
  const isEntered = isOpen && (field.title || isTypedField(field)) && answers[0];
  if (!isEntered || answers.lastIndexOf(answers[0]!) > 0 || answers[1] === answers[2]) return [];
  const text = toShownText(toShownAnswer(field, version));
  if (text) return [escapeHtml(`${field.title ?? ''}: ${text.trim()}`)];
  // The name of a field alone tells where two people have chosen differently, but not what its user had entered there.
  return others.length > 1 && field.title ? [escapeHtml(field.title)] : [];
}
