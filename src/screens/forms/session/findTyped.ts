import { findMembers, findPoint, type FormField, isTypedField, toShownAnswer } from '~/data/queue/merging/FormField';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { toShownText } from '~/kernel/text/toShownText';

/**
 * Returns what has been typed or chosen in one version of a form's data, with the names of the fields, where all versions differ. Each is a line
 * of a notice. Of three versions, the rows of lists are left out: they are merged.
 */
export function findTyped(field: FormField | null | undefined, version: unknown, ...others: unknown[]): string[] {
  if (version instanceof Object) {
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
  const toText = (value: unknown) => (toShownText(field && toShownAnswer(field, value)) ?? '').trim();
  const texts = [version, ...others].map(toText);
  // As a rule, scripts enter what is disabled or hidden.
  const isOpen = field && !field.disabled && !field.hidden;
  // What is ticked has no name of its own.
  const isEntered = isOpen && (field.title || isTypedField(field)) && texts[0];
  return isEntered && new Set(texts).size === texts.length ? [escapeHtml(`${field.title ?? ''}: ${texts[0]}`)] : [];
}
