import isEqual from 'fast-deep-equal';
import { isGroup } from '~/kernel/values/objects/isGroup';

/** One operation of a JSON Patch (RFC 6902). */
export interface PatchOperation {
  op: 'add' | 'replace' | 'remove' | 'test';
  path: string;
  value?: unknown;
}

type Fields = Readonly<Record<string, unknown>>;

const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !(value instanceof Date);

const read = (fields: Fields, name: string) => (Object.hasOwn(fields, name) ? fields[name] : undefined);

export const toPointer = (name: string): string => `/${name.replaceAll('~', '~0').replaceAll('/', '~1')}`;

/**
 * A group of a form is gone with its last answer. Only what was known of it is removed: others may have answered in it
 * meanwhile.
 */
function remove(value: unknown, path: string): PatchOperation[] {
  const isAnswer = path.startsWith('/data/');
  // Forms leave out a text that another program has stored empty. Somebody else may have entered one meanwhile.
  if (isAnswer && value === '') return [];
  if (!isAnswer || !isGroup(value)) return [{ op: 'remove', path }];
  return Object.entries(value).flatMap(([name, answer]) => remove(answer, path + toPointer(name)));
}

/**
 * Returns the operations that turn `before` into `after`. Objects are compared field by field, so that two people can
 * fill in one form. A changed array is replaced whole: after a quick second edit, indexes would refer to other
 * elements.
 */
export function createPatch(before: unknown, after: unknown, path = ''): PatchOperation[] {
  if (isRecord(before) && isRecord(after)) {
    const names = new Set([...Object.keys(before), ...Object.keys(after)]);
    return [...names].flatMap((name) => createPatch(read(before, name), read(after, name), path + toPointer(name)));
  }
  if (isEqual(before, after)) return [];
  if (after === undefined) return remove(before, path);
  return [{ op: before === undefined ? 'add' : 'replace', path, value: after }];
}
