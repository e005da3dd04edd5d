import { isGroup } from '~/kernel/values/objects/isGroup';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { type PatchOperation, toPointer } from '~/server/rest/createPatch';
import { readPointer } from './applyPatch';
import { addsGroup } from './merging/keepOthers';

/** A group loses the answer. A mark on a drawing gets its latest part: without it, the mark would be incomplete. */
function leaveOut(record: unknown, [name = '', ...rest]: readonly string[], sent: unknown): unknown {
  if (!isPlainObject(record) || !Object.hasOwn(record, name)) return record;
  const { [name]: former, ...others } = record;
  if (rest.length) return { ...record, [name]: leaveOut(former, rest, sent) };
  return isGroup(record) ? others : { ...others, [name]: sent };
}

/**
 * Leaves out of a patch what a later operation has set, also where that is only a part, such as one answer of a group.
 * A group that the later operation adds is merged into what the server has, and so are the lists in it: the phone did
 * not show the earlier answers when it began.
 */
export function withoutSent(patch: readonly PatchOperation[], sent: PatchOperation): PatchOperation[] {
  const { path, value } = sent;
  if (addsGroup(sent) && isGroup(value)) {
    const answers = Object.entries(value).filter(([, answer]) => !Array.isArray(answer));
    const operations = answers.map(([name, answer]) => ({ ...sent, path: path + toPointer(name), value: answer }));
    return operations.reduce(withoutSent, [...patch]);
  }
  return patch.flatMap((operation) => {
    if (`${operation.path}/`.startsWith(`${path}/`)) return [];
    if (!path.startsWith(`${operation.path}/`)) return [operation];
    const left = leaveOut(operation.value, readPointer(path.slice(operation.path.length)), value);
    return isPlainObject(left) && !Object.keys(left).length ? [] : [{ ...operation, value: left }];
  });
}
