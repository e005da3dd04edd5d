import equal from 'fast-deep-equal';
import type { FieldPath } from './findErrors';
import { type FormData, isEmpty } from './clearEmptyFields';

/**
 * What a field makes of its value by itself, such as newer titles of linked items. Nobody has edited anything, so it is
 * no reason to save, and it has to hold for the value that a colleague stores meanwhile.
 */
export interface FieldUpdate {
  path: FieldPath;
  update: (value: unknown) => unknown;
  /** It completes an entry, such as a photo whose file has arrived. A form that saves by itself stores it, too. */
  isCompletion?: boolean;
}

function change(record: unknown, [key, ...rest]: FieldPath, update: FieldUpdate['update']): unknown {
  if (key === undefined) return update(record);
  if (typeof key === 'number') {
    // Somebody may have removed the row since the field was drawn.
    const isThere = Array.isArray(record) && key < record.length;
    return isThere ? record.with(key, change(record[key], rest, update) ?? null) : record;
  }
  const { [key]: former, ...others } = (record ?? {}) as FormData;
  const value = change(former, rest, update);
  if (isEmpty(value)) return isEmpty(former) ? record : others;
  return { ...others, [key]: value };
}

export function updateField(data: FormData, { path, update }: FieldUpdate): FormData {
  const changed = change(data, path, update) as FormData;
  return equal(changed, data) ? data : changed;
}
