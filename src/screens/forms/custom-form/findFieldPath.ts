import type { RJSFSchema } from '@rjsf/utils';
import type { FieldPath } from './findErrors';

const SEPARATOR = '_';

function find(rest: string, schema: RJSFSchema, mayBeAdded = false): FieldPath | undefined {
  const { items, properties, dependencies } = schema;
  const index = Number.parseInt(rest, 10);
  const children = items ? { [index]: items } : properties;
  for (const [key, child] of Object.entries(children ?? {})) {
    const step = items ? index : key;
    if (rest === key) return [step];
    if (!rest.startsWith(key + SEPARATOR)) continue;
    const below = find(rest.slice(key.length + SEPARATOR.length), child as RJSFSchema, mayBeAdded);
    if (below) return [step, ...below];
  }
  return mayBeAdded && dependencies ? [rest] : undefined;
}

/**
 * The keys that lead to a field, from its id on the page. A key can contain the separator too, so the schema decides.
 * It does not list what a rule of the form has added.
 */
export function findFieldPath(id: string, schema: RJSFSchema): FieldPath | undefined {
  const [, ...keys] = id.split(SEPARATOR);
  const rest = keys.join(SEPARATOR);
  return find(rest, schema) ?? find(rest, schema, true);
}
