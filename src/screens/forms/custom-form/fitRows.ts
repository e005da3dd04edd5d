import type { RJSFSchema } from '@rjsf/utils';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { isEmpty } from './clearEmptyFields';

/**
 * The data as the fields take it now. The organisation may have made a list of a field since it was filled in: the
 * single answer is its first row, and would else be neither seen nor kept beside the next one. An only row is likewise
 * the answer of a field that is no list any more.
 */
export function fitRows(value: unknown, schema: RJSFSchema): unknown {
  const { type, properties, items } = schema;
  if (type === 'array') {
    if (isEmpty(value)) return value;
    return [value].flat().map((row) => (items ? fitRows(row, items as RJSFSchema) : row));
  }
  const isOnlyRow = type && Array.isArray(value) && value.length === 1;
  const answer: unknown = isOnlyRow ? value[0] : value;
  // Programs in PHP store an empty group as an empty list, in which the renderer would lose the first answer.
  if (properties && Array.isArray(answer) && !answer.length) return {};
  if (!properties || !isPlainObject(answer)) return answer;
  const fields = properties as Readonly<Record<string, RJSFSchema>>;
  const fit = ([key, each]: [string, unknown]) => [
    key,
    Object.hasOwn(fields, key) ? fitRows(each, fields[key]!) : each,
  ];
  return Object.fromEntries(Object.entries(answer).map(fit));
}
