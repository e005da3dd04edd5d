import { isGroup } from '~/kernel/values/objects/isGroup';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { PatchOperation } from '~/server/rest/createPatch';
import { readPointer } from './applyPatch';

/** A group loses the answer. A mark on a drawing gets its latest part: without it, the mark would be incomplete. */
function leaveOut(record: unknown, [name = '', ...rest]: readonly string[], sent: unknown): unknown {
  if (!isPlainObject(record) || !Object.hasOwn(record, name)) return record;
  const { [name]: former, ...others } = record;
  if (rest.length) return { ...record, [name]: leaveOut(former, rest, sent) };
  return isGroup(record) ? others : { ...others, [name]: sent };
}

/** Leaves out of a patch what a later operation has set, also where that is only a part, such as one answer of a group. */
export const withoutSent = (patch: readonly PatchOperation[], { path, value }: PatchOperation): PatchOperation[] =>
  patch.flatMap((operation) => {
    if (`${operation.path}/`.startsWith(`${path}/`)) return [];
    if (!path.startsWith(`${operation.path}/`)) return [operation];
    const left = leaveOut(operation.value, readPointer(path.slice(operation.path.length)), value);
    return isPlainObject(left) && !Object.keys(left).length ? [] : [{ ...operation, value: left }];
  });
