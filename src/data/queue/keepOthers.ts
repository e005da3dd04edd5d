import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { mergeEdits } from '~/kernel/values/objects/mergeEdits';
import { createPatch, type PatchOperation } from '~/server/rest/createPatch';
import type { PlainItem } from '../core/entity/PlainItem';
import { readPath } from '../core/ItemWrites';
import { applyPatch, readPointer } from './applyPatch';

/** Whether the operation adds a record within a field, such as the first answers in a group of a form. */
export const addsGroup = ({ op, path, value }: PatchOperation): boolean =>
  op === 'add' && readPointer(path).length > 1 && isPlainObject(value);

/** By its path, so that no other field is taken for one of the item's own lists, and no mark comes to another drawing. */
const merge = (path: string, stored: unknown, added: unknown): unknown =>
  mergeEdits<Record<string, unknown>>({}, { [path]: stored }, { [path]: added })[path];

/**
 * Adapts a patch to the item as the server has it now. Somebody else may have begun the same group of a form meanwhile, and "add"
 * would replace all of his answers.
 */
export function keepOthers(patch: readonly PatchOperation[], stored: PlainItem): PatchOperation[] {
  let item = stored;
  return patch.flatMap((operation) => {
    const { path, value } = operation;
    const group = readPath(item, readPointer(path));
    const operations =
      addsGroup(operation) && isPlainObject(group) ? createPatch(group, merge(path, group, value), path) : [operation];
    item = applyPatch(item, operations);
    return operations;
  });
}
