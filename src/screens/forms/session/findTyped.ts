import { findMembers, type FormField, isTypedField } from '~/data/queue/merging/FormField';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { toShownText } from '~/kernel/text/toShownText';

/**
 * Returns what has been typed in one version of a form's data, with the names of the fields, where no other version has
 * it and the first two others differ, too. Each is a line of a notice. Of three or more versions, the rows of lists are
 * left out: they are merged.
 */
export function findTyped(field: FormField | null | undefined, version: unknown, ...others: unknown[]): string[] {
  if (version instanceof Object) {
    const isList = Array.isArray(version);
    if (isList && others.length > 1) return [];
    return Object.entries(version).flatMap(([name, value]) =>
      findTyped(
        isList ? field?.items : findMembers(field ?? {}, name)[0],
        value,
        ...others.map((other) => (Object(other) as Readonly<Record<string, unknown>>)[name]),
      ),
    );
  }
  const texts = [version, ...others].map((value) => (toShownText(value) ?? '').trim());
  const isLost = texts[0] && texts.lastIndexOf(texts[0]) === 0 && texts[1] !== texts[2];
  // As a rule, scripts enter what is disabled or hidden.
  const isTyped = field && isTypedField(field) && !field.disabled && !field.hidden;
  return isTyped && isLost ? [escapeHtml(`${field.title ?? ''}: ${texts[0]}`)] : [];
}
