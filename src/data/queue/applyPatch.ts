import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { PatchOperation } from '~/server/rest/createPatch';
import type { PlainItem } from '../core/entity/PlainItem';

type Values = Readonly<Record<string, unknown>>;

export const readPointer = (path: string): string[] =>
  path
    .split('/')
    .slice(1)
    .map((name) => name.replaceAll('~1', '/').replaceAll('~0', '~'));

function change(record: unknown, [name = '', ...rest]: readonly string[], value: unknown): unknown {
  // Earlier versions of the app stored changes by their positions in a list. Applied twice, they would change it twice.
  if (Array.isArray(record)) return record;
  const members: Values = isPlainObject(record) ? record : {};
  return { ...members, [name]: rest.length ? change(members[name], rest, value) : value };
}

/** Applies what `createPatch` makes. A removed field becomes null, which empties its column in the phone's database. */
export const applyPatch = (item: PlainItem, patch: readonly PatchOperation[]): PlainItem =>
  patch.reduce(
    (changed, { op, path, value }) => change(changed, readPointer(path), op === 'remove' ? null : value) as PlainItem,
    item,
  );
