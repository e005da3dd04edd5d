import { getByPath, hasByPath, type RJSFSchema } from '@rjsf/utils';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { withAddedFields } from './findErrors';

export type FormData = Readonly<Record<string, unknown>>;

export function isEmpty(value: unknown): boolean {
  if (typeof value === 'object' && value) return !Object.keys(value).length;
  return value === undefined || value === null || value === '';
}

/** Lists keep their length: a removed item is stored as null. */
function clearEntries(value: unknown): unknown {
  if (Array.isArray(value)) return value.map((item) => (isEmpty(item) ? null : item));
  if (typeof value !== 'object' || !value) return value;
  return Object.fromEntries(Object.entries(value).filter(([, entry]) => !isEmpty(entry)));
}

/** Leaves out what the user has emptied, down to the entries of a group. Zero and false are values. */
export const clearEmptyFields = (data: FormData = {}): FormData =>
  Object.fromEntries(
    Object.entries(data)
      .map(([key, value]) => [key, clearEntries(value)] as const)
      .filter(([, value]) => !isEmpty(value)),
  );

/**
 * The renderer begins a group as a list if the name of its first answer is a number. What else is answered in the group
 * would not be stored, and two people's answers would be merged as rows.
 */
export function keepGroups(value: unknown, schema: RJSFSchema, former: unknown): unknown {
  const { properties, items } = withAddedFields(schema, value);
  const keep = (each: unknown, key: string | number, field: unknown) =>
    keepGroups(each, Object(field), getByPath(former, key));
  if (!properties) return items && Array.isArray(value) ? value.map((row, index) => keep(row, index, items)) : value;
  if (typeof value !== 'object' || !value || Array.isArray(former)) return value;
  return Object.fromEntries(Object.entries(value).map(([key, each]) => [key, keep(each, key, properties[key])]));
}

/**
 * Leaves null where the user has emptied a field that has a default: the renderer would fill a missing one again. It
 * never fills a record without fields of its own, such as a checklist. `given` is the value with its empty members:
 * what was never there has not been emptied.
 */
export function keepEmptied(value: unknown, schema: RJSFSchema, given: unknown): unknown {
  const { type, properties, items, default: preset } = withAddedFields(schema, given);
  if (Array.isArray(value) && value.length) {
    return value.map((row, index) => row && keepEmptied(row, Object(items), getByPath(given, index)));
  }
  if (!properties) return isEmpty(value) && !isEmpty(preset) && type !== 'object' ? null : value;
  const values = value ?? {};
  // The form may have been filled in before the field became a group.
  if (!isPlainObject(values)) return value;
  const entries = Object.entries(properties)
    .filter(([key]) => hasByPath(given, key))
    .map(([key, field]) => [key, keepEmptied(getByPath(values, key), Object(field), getByPath(given, key))]);
  // A rule of the form may show them again.
  const hidden = Object.entries(Object(given)).filter(([key, entry]) => entry === null && !hasByPath(properties, key));
  const kept = { ...values, ...Object.fromEntries([...hidden, ...entries].filter(([, entry]) => entry !== undefined)) };
  return isEmpty(kept) ? value : kept;
}
