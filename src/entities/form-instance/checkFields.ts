import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { Fields } from '~/data/core/entity/fields';

function kindOf(value: unknown): 'list' | 'record' | 'value' {
  if (Array.isArray(value)) return 'list';
  return isPlainObject(value) ? 'record' : 'value';
}

/** Throws if a hook has returned a list, a record or a single value where the item has another kind. */
export function checkFields(fields: Fields, plain: Readonly<Record<string, unknown>>): void {
  for (const [name, { kind }] of Object.entries(fields)) {
    const wanted = kind === 'list' || kind === 'record' ? kind : 'value';
    const value = plain[name] ?? undefined;
    if (value !== undefined && kindOf(value) !== wanted) throw new TypeError(`A hook has returned a wrong "${name}"`);
  }
}
