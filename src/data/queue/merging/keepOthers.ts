import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { mergeEdits } from '~/kernel/values/objects/mergeEdits';
import { createPatch, type PatchOperation } from '~/server/rest/createPatch';
import type { PlainItem } from '../../core/entity/PlainItem';
import { readPath } from '../../core/ItemWrites';
import { isPosition } from '../../rest/sendPatch';
import { applyPatch, readPointer } from '../applyPatch';

/**
 * Whether the operation adds a record within a field, such as the first answers in a group of a form, which may have
 * been null, or the first of a form that was stored without any.
 */
export const addsGroup = ({ path, value }: PatchOperation): boolean =>
  (path === '/data' || readPointer(path).length > 1) && isPlainObject(value);

/**
 * By its path, so that no other field is taken for one of the item's own lists, and no mark comes to another drawing.
 */
const merge = (path: string, stored: unknown, added: unknown): unknown =>
  mergeEdits<Record<string, unknown>>({}, { [path]: stored }, { [path]: added })[path];

/** A server refuses to set a member of what it does not have, such as a group of a form that somebody has emptied. */
function addMissingGroup(operation: PatchOperation, item: PlainItem): PatchOperation | undefined {
  const { op, path, value } = operation;
  const names = readPointer(path);
  const isMissing = (_: string, depth: number) => {
    const above = readPath(item, names.slice(0, depth));
    return isPlainObject(above) && (above[names[depth]!] ?? null) === null;
  };
  const missing = names.slice(0, -1).findIndex(isMissing);
  if (missing < 0) return operation;
  if (op === 'remove') return undefined;
  const group = names.slice(missing + 1).reduceRight((inner, name) => ({ [name]: inner }), value);
  const place = path.split('/').slice(0, missing + 2);
  return { op: 'add', path: place.join('/'), value: group };
}

/**
 * A server refuses to set a member of a list, and all other changes with it. An organisation may let a group of its
 * form repeat while a phone is offline: what was the group is then the first row.
 */
function changeFirstRow(operation: PatchOperation, item: PlainItem): PatchOperation {
  const names = readPointer(operation.path);
  const listOf = (depth: number) => readPath(item, names.slice(0, depth));
  const depth = names.findIndex((_, above) => Array.isArray(listOf(above)));
  const place = operation.path.split('/');
  if (depth < 0 || isPosition({ ...operation, path: place.slice(0, depth + 2).join('/') })) return operation;
  const [first, ...others] = listOf(depth) as unknown[];
  const inRow = { ...operation, path: ['', ...place.slice(depth + 1)].join('/') };
  const row = applyPatch((isPlainObject(first) ? first : {}) as PlainItem, [inRow]);
  return { op: 'add', path: place.slice(0, depth + 1).join('/'), value: [row, ...others] };
}

/**
 * Adapts a patch to the item as the server has it now. Somebody else may have begun the same group of a form meanwhile,
 * and "add" would replace all of his answers.
 */
export function keepOthers(patch: readonly PatchOperation[], stored: PlainItem): PatchOperation[] {
  let item = stored;
  return patch.flatMap((given) => {
    const operation = addMissingGroup(changeFirstRow(given, item), item);
    if (!operation) return [];
    const { path, value } = operation;
    const group = readPath(item, readPointer(path));
    const operations =
      addsGroup(operation) && isPlainObject(group) ? createPatch(group, merge(path, group, value), path) : [operation];
    item = applyPatch(item, operations);
    return operations;
  });
}
